#pragma once

#include "backend/services/state/QSPersistedManager.h"
#include "engine/core/RetryPause.h"
#include "store/ValuePackPresentation.h"

#include <deque>

struct ValuePackState;

/// An offer that is running. The game state keeps it; the names are its keys.
struct ActivePackState
{
    std::string packName = {};
    std::int64_t packOfferStartTs = 0;

    DateTime packOfferStart() const { return DateTime::FromEpoch(packOfferStartTs); }
    /// None when this version of the game doesn't know the pack.
    Purchasing::ValuePackPresentation* CachedPackReference() const;

    mutable Ref<Purchasing::ValuePackPresentation> _cachedPackReference = {};

    DESCRIBE(ActivePackState, (), (packName, packOfferStartTs))
};

/// Packs that the store offers for a while: when they begin, when they are shown, and when they end.
class ValuePackManager : public QSPersistedManager<ValuePackState>
{
public:
    using Pack = Purchasing::ValuePackPresentation;

    int maxOfferedPacks = 3;
    std::vector<Ref<Pack>> levelUnlockedPacks;
    std::vector<int> packsUnlockedAtLevels; // beside them
    std::vector<Ref<Pack>> dayUnlockedPacks;
    std::vector<float> packsUnlockedAtDays; // beside them: since the first session

    /// May come again for an offer that is running already.
    Event<Pack&, DateTime> PackAdded;
    Event<Pack&> PackRemoved, PackPurchased;

    const std::vector<ActivePackState>& ActivePacks() const;
    const std::vector<ActivePackState>& ActiveValuePacks() const { return ActivePacks(); }
    const std::vector<std::string>& QueuedPacks() const;
    DateTime LastDayOfferCheck() const;
    /// "Never" for a pack that isn't on offer.
    DateTime GetValuePackOfferStart(const Pack& pack) const;

    void AddValuePack(Pack& pack, bool popup);
    void RemoveValuePack(Pack& pack);
    /// Its window opens at the next calm moment.
    void ShowValuePackPopup(Pack& pack, DateTime offerTime) { _queuedPopups.emplace_back(&pack, offerTime); }

    static Pack* TryGetProductValuePack(const std::string& productId);
    /// Whoever calls it has been paid.
    void GrantValuePack(Pack& pack);

    void Initialize() override;

    DESCRIBE(ValuePackManager, (ObservableComponent),
             (maxOfferedPacks, levelUnlockedPacks, packsUnlockedAtLevels, dayUnlockedPacks, packsUnlockedAtDays,
              LastDayOfferCheck))

private:
    std::string StateModelName() const override { return "ValuePack"; }
    void DidUpdateState(const ValuePackState& old, const ValuePackState& now) override;
    void OnFrame() override;
    void OfferPacksOfLevel();
    void CheckQueuedPacks();
    bool MayInterrupt() const;
    void RemoveExpiredPacks();

    bool _checkQueuedPacks = false;
    bool _hasPlayed = false; // has touched something in town since the start
    std::deque<std::pair<Ref<Pack>, DateTime>> _queuedPopups;
    RetryPause _expiryPause;
};
