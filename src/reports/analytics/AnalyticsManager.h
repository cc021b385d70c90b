#pragma once

#include "frame/save/PersistedManager.h"
#include "reports/analytics/AnalyticsEvent.h"

class AnalyticsEventService;

class AnalyticsManagerState : public StateRecord
{
public:
    IAnalyticsEventServiceStorage::Events events;

    DESCRIBE(AnalyticsManagerState, (StateRecord), (events))
};

/// Keeps the envelopes in the local save. Nearly every move logs one and saves, so the save hears of them only once a
/// minute and when the player leaves.
class AnalyticsManager : public PersistedManager<AnalyticsManagerState>, public IAnalyticsEventServiceStorage
{
public:
    static constexpr std::size_t maxEvents = 2000; // beyond it the oldest custom event gives way

    Ref<AnalyticsEventService> EventService; // on the same object

    void Initialize() override;
    using PersistedManager::LoadState;
    void LoadState(const std::shared_ptr<StateRecord>& loadedState) override;

    const Events& GetUnacknowledgedEvents() const override;
    void AddUnacknowledgedEvent(std::shared_ptr<AnalyticsEvent> event) override;
    void RemoveUnacknowledgedEvent(const AnalyticsEvent& event) override;

    DESCRIBE(AnalyticsManager, (ObservableComponent), ())

private:
    void OnFrame() override;
    void HoldChange();
    void TellTheSave();

    static inline const Events emptyEvents;
    std::optional<double> _changeIsDue;
};
