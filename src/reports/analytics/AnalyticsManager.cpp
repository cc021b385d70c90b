/*
 * Is the storage behind AnalyticsEventService and keeps the waiting reports in the saved state.
 * Changes are not told to the save at once but gathered until a due time, or until everything is
 * saved.
 */
#include "reports/analytics/AnalyticsManager.h"

#include "engine/core/Clock.h"
#include "frame/save/PersistenceManager.h"
#include "reports/analytics/AnalyticsEventService.h"

REGISTER_TYPE(AnalyticsEvent)
REGISTER_TYPE(AnalyticsManagerState)
REGISTER_TYPE(AnalyticsManager)

void AnalyticsManager::Initialize()
{
    EventService = Find<AnalyticsEventService>();
    EventService->Initialize(AnalyticsEventService::Schema(), *this);
    AppInterface::PersistenceManager->SavingEverything.Add(this, &AnalyticsManager::TellTheSave);
}

const AnalyticsManager::Events& AnalyticsManager::GetUnacknowledgedEvents() const
{
    // Until the terms are accepted, reports are kept but the sender sees an empty list.
    const bool maySend = InternalState && AppInterface::PersistenceManager->HasAcceptedTermsOfService();
    return maySend ? InternalState->events : emptyEvents;
}

void AnalyticsManager::AddUnacknowledgedEvent(std::shared_ptr<AnalyticsEvent> event)
{
    Events& events = InternalState->events;
    // When full, the oldest custom event makes room, so session and player reports outlast it. If
    // there is none, the oldest report goes.
    if (events.size() >= maxEvents)
    {
        const auto isCustom = [](const auto& kept) { return kept->json.find("\"events\":") != std::string::npos; };
        const auto oldest = std::ranges::find_if(events, isCustom);
        events.erase(oldest != events.end() ? oldest : events.begin());
    }
    events.push_back(std::move(event));
    HoldChange();
}

void AnalyticsManager::RemoveUnacknowledgedEvent(const AnalyticsEvent& event)
{
    // Matched by address, since two reports may have the same text.
    std::erase_if(InternalState->events, [&](const auto& kept) { return kept.get() == &event; });
    HoldChange();
}

void AnalyticsManager::LoadState(const std::shared_ptr<StateRecord>& loadedState)
{
    PersistedManager::LoadState(loadedState);
    std::erase(InternalState->events, nullptr); // of a damaged save
}

void AnalyticsManager::HoldChange()
{
    // Later changes don't move the time: with a period of 30, changes at 100 and 120 are both told
    // at 130.
    if (!_changeIsDue)
        _changeIsDue = Clock::realTime + double(AppInterface::PersistenceManager->autoSavePeriod);
}

void AnalyticsManager::OnFrame()
{
    if (_changeIsDue && Clock::realTime >= *_changeIsDue)
        TellTheSave();
}

void AnalyticsManager::TellTheSave()
{
    // Clears the due time as it reads it, so a change is told once.
    if (std::exchange(_changeIsDue, std::nullopt))
        NotifyStateChanged();
}
