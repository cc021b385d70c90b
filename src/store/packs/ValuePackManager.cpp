/*
 * Runs limited-time pack offers on top of a persisted state. Offers begin by level, by days since
 * the first session, or by a direct call, and popups wait in a queue until OnFrame finds a calm
 * moment. OnFrame also runs the check by days and ends offers whose time is up. Changes go through
 * DoAction; AddValuePack and RemoveValuePack then compare the number of running offers before and
 * after to decide whether to raise their event. Initialize must come first, since it arms the
 * check by days and subscribes to level-ups.
 */
#include "store/packs/ValuePackManager.h"

#include "engine/platform/Screen.h"
#include "frame/time/GameTime.h"
#include "frame/time/SessionManager.h"
#include "hud/GameOverlayHudMenu.h"
#include "items/rewards/DooberManager.h"
#include "progression/economy/PlayerLevelManager.h"
#include "quests/QuestManager.h"
#include "store/StoreWindows.h"
#include "ui/menus/Turns.h"
#include "ui/menus/UIManager.h"
#include "world/GameLevel.h"

struct ValuePackState
{
    std::vector<ActivePackState> activePacks;
    std::vector<std::string> queuedPacks;
    // Epoch seconds of the last check by days. At 0, before a first check, a pack whose day has
    // already passed still counts as due.
    std::int64_t lastDayOfferCheckTs = 0;

    DESCRIBE(ValuePackState, (), (activePacks, queuedPacks, lastDayOfferCheckTs))
};

REGISTER_TYPE(ActivePackState)
REGISTER_TYPE(ValuePackState)
REGISTER_TYPE(ValuePackManager)

using namespace Purchasing;

namespace
{
// Gives the first registered pack that passes the test. Null entries are skipped, and a missing
// registry gives null just as no match does.
template<class Test>
ValuePackPresentation* FindRegistered(Test matches)
{
    if (const ValuePackRegistry* registry = ValuePackRegistry::Instance())
        for (const auto& pack : registry->allValuePacks)
            if (pack && matches(*pack))
                return pack;
    return nullptr;
}

Json RegisteredNames()
{
    const ValuePackRegistry* registry = ValuePackRegistry::Instance();
    if (!registry)
    {
        Log::Error("ValuePackRegistry is null");
        return Json::array();
    }
    Json names = Json::array();
    for (const auto& pack : registry->allValuePacks)
        if (pack)
            names.push_back(pack->Name());
        else
            Log::Error("ValuePackRegistry.allValuePacks contains null value");
    return names;
}
}

ValuePackPresentation* ActivePackState::CachedPackReference() const
{
    // Only a hit is kept. An unknown name is searched for again at each call.
    if (!_cachedPackReference)
        _cachedPackReference = FindRegistered([&](const auto& pack) { return pack.Name() == packName; });
    return _cachedPackReference;
}

void ValuePackManager::Initialize()
{
    QSPersistedManager::Initialize();
    _checkQueuedPacks = true;
    AppInterface::PlayerLevelManager->LeveledUp.Add(this, &ValuePackManager::OfferPacksOfLevel);
}

const std::vector<ActivePackState>& ValuePackManager::ActivePacks() const
{
    return InternalState().activePacks;
}

const std::vector<std::string>& ValuePackManager::QueuedPacks() const
{
    return InternalState().queuedPacks;
}

DateTime ValuePackManager::LastDayOfferCheck() const
{
    return GameTime::ToDateTime(InternalState().lastDayOfferCheckTs);
}

DateTime ValuePackManager::GetValuePackOfferStart(const Pack& pack) const
{
    const auto active = std::ranges::find(ActivePacks(), pack.Name(), &ActivePackState::packName);
    return active == ActivePacks().end() ? DateTime() : active->packOfferStart();
}

void ValuePackManager::DidUpdateState(const ValuePackState& old, const ValuePackState& now)
{
    if (old.lastDayOfferCheckTs != now.lastDayOfferCheckTs)
        RaisePropertyChanged("LastDayOfferCheck");
    // Raises the event for each running pack that is known, not just for new ones, since
    // CheckQueuedPacks raises none for what it activates. Listeners must therefore cope with
    // repeats.
    for (const ActivePackState& active : now.activePacks)
        if (Pack* pack = active.CachedPackReference())
            PackAdded.Raise(*pack, GameTime::Now());
}

// ---- Offers begin

void ValuePackManager::AddValuePack(Pack& pack, bool popup)
{
    const DateTime now = GameTime::Now();
    const std::size_t before = ActivePacks().size();
    DoAction("AddValuePackAction", {{"pack", ToJson(ActivePackState{pack.Name(), GameTime::ToEpoch(now)})}});
    // With 2 offers before and 2 after, nothing has begun, so there is neither an event nor a
    // popup.
    if (ActivePacks().size() == before)
        return;
    PackAdded.Raise(pack, now);
    if (popup)
        ShowValuePackPopup(pack, now);
}

void ValuePackManager::OfferPacksOfLevel()
{
    // The two lists are matched by index and the shorter one sets the end: of 3 packs with 2
    // levels, the third is never offered. The level must match exactly.
    for (std::size_t i = 0; i < std::min(packsUnlockedAtLevels.size(), levelUnlockedPacks.size()); ++i)
        if (levelUnlockedPacks[i] && packsUnlockedAtLevels[i] == AppInterface::PlayerLevelManager->CurrentLevel())
            AddValuePack(*levelUnlockedPacks[i], true);
}

void ValuePackManager::CheckQueuedPacks()
{
    constexpr double secondsADay = 86400;
    // In whole seconds, as it is stored: a day that ends between the two would be offered again at the next start.
    const std::int64_t now = GameTime::EpochNow();
    std::vector<ActivePackState> packsToAdd;
    for (std::size_t i = 0; i < std::min(packsUnlockedAtDays.size(), dayUnlockedPacks.size()); ++i)
    {
        // If the first session began on Monday at noon and the entry is 1.5, the pack is due
        // 129600 seconds later, on Wednesday at 0:00. A check at or after that moment takes it,
        // unless the stored time of the last check has already reached it.
        const DateTime due = AppInterface::SessionManager->FirstSessionStartTime() +
                             TimeSpan::FromSeconds(double(packsUnlockedAtDays[i]) * secondsADay);
        if (!dayUnlockedPacks[i])
            Log::Error("ValuePackManager.DayUnlockedPacks[{}] is null", i);
        else if (GameTime::ToDateTime(now) >= due && LastDayOfferCheck() < due)
            packsToAdd.push_back({dayUnlockedPacks[i]->Name(), now});
    }
    DoAction("ActivateQueuedPackAction",
             {{"validPackNames", RegisteredNames()}, {"packsToAdd", ToJson(packsToAdd)}, {"ts", now}});
}

/// Nobody comes to town for an offer: it waits for the day's first move, for what the player has earned, and until the
/// hand rests for longer than a guest eats. Else it takes the next tap, or hides the tip.
bool ValuePackManager::MayInterrupt() const
{
    constexpr float secondsOfRest = 3;
    const bool isRewardDue = AppInterface::PlayerLevelManager->HasLevelUpReward() ||
                             !AppInterface::QuestManager->CollectableQuests().empty() ||
                             AppInterface::DooberManager->IsPaying();
    return _hasPlayed && !isRewardDue && Turns::IsCalm(secondsOfRest);
}

void ValuePackManager::OnFrame()
{
    ::UIManager* windows = AppInterface::UIManager;
    if (!HasState() || !AppInterface::DataManager || !windows || !ActiveGameOverlayHudMenu())
        return;
    // The flag is cleared before the check runs, so there is one try per Initialize, even if it
    // throws.
    if (std::exchange(_checkQueuedPacks, false))
        CheckQueuedPacks();
    _hasPlayed |= GameLevel::Current && GameLevel::Current->SelectedItem;
    if (!_queuedPopups.empty() && MayInterrupt())
    {
        // Copied rather than bound by reference, because pop_front destroys the entry. At most one
        // window opens per frame.
        const auto [pack, offerTime] = _queuedPopups.front();
        _queuedPopups.pop_front();
        ShowValuePackWindow(*pack, offerTime);
    }
    if (_expiryPause.IsOver())
        RemoveExpiredPacks();
}

// ---- Offers end

void ValuePackManager::RemoveExpiredPacks()
{
    // Collected first, because RemoveValuePack can change the list that this loop walks.
    std::vector<Pack*> expired;
    for (const ActivePackState& active : ActivePacks())
        if (Pack* pack = active.CachedPackReference();
            pack && GameTime::IsDue(active.packOfferStart() + pack->OfferDuration(), pack->OfferDuration()))
            expired.push_back(pack);
    for (Pack* pack : expired)
    {
        // The pause stays if the removal throws or leaves the pack on offer, so that it isn't
        // tried again in every frame. It ends once the pack is gone from the state.
        _expiryPause.Begin(); // in case it fails
        RemoveValuePack(*pack);
        if (GetValuePackOfferStart(*pack) == DateTime())
            _expiryPause.End();
    }
}

void ValuePackManager::RemoveValuePack(Pack& pack)
{
    const std::size_t before = ActivePacks().size();
    DoAction("RemoveValuePackAction", {{"packName", pack.Name()}});
    if (ActivePacks().size() != before)
        PackRemoved.Raise(pack);
}

ValuePackPresentation* ValuePackManager::TryGetProductValuePack(const std::string& productId)
{
    return FindRegistered([&](const Pack& pack) { return pack.pack->cost.SKUCost() == productId; });
}

void ValuePackManager::GrantValuePack(Pack& pack)
{
    // The contents come first, since they are paid for. Then waiting popups of the pack are
    // dropped, so that it isn't advertised after the purchase. The removal is guarded so that its
    // failure doesn't keep PackPurchased from being raised.
    pack.pack->GrantContents({glm::vec2(Screen::Size()) / 2.f, 0}, true);
    std::erase_if(_queuedPopups, [&](const auto& popup) { return popup.first == &pack; });
    Guarded("A bought pack stays on offer", [&] { RemoveValuePack(pack); });
    PackPurchased.Raise(pack);
}
