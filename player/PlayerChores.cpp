// What the player does beside the quests.
#include "Player.h"
#include "Sight.h"
#include "engine/scene/SceneSearch.h"
#include "frame/AppInterface.h"
#include "items/info/UnlockableItemView.h"
#include "items/kinds/Consumable.h"
#include "items/kinds/Harvestable.h"
#include "items/kinds/Storable.h"
#include "items/model/ItemFactory.h"
#include "items/storage/ItemOverflowBubble.h"
#include "kitchen/appliances/ApplianceScript.h"
#include "kitchen/customers/NPCTrader.h"
#include "kitchen/customers/daily/DailyOrderScript.h"
#include "progression/chests/DailyLogInManager.h"
#include "progression/chests/DailyLogInWorldViewScript.h"
#include "progression/compendium/CompendiumManager.h"
#include "progression/economy/CurrencyManager.h"
#include "progression/economy/EnergyManager.h"
#include "progression/events/TimedEventManager.h"
#include "progression/pets/PetInstance.h"
#include "progression/pets/PetViewModel.h"
#include "world/GameLevel.h"
#include "world/land/TapToClear.h"

namespace
{
// What Explore and ClearObstacles leave for the story. Explore keeps back twice this energy.
constexpr int energyKeptForQuests = 45, goldKeptForQuests = 2000;
constexpr int plenty = 6;         // of a kind on the board
constexpr int enoughToKeep = 3;   // of a producer or a stove
constexpr float tidyDistance = 5; // cells

std::vector<NPCTrader*> Guests()
{
    auto guests = Sight::All<NPCTrader>();
    std::erase_if(guests, [](const NPCTrader* guest) { return !guest->isCustomer || guest->IsServed(); });
    return guests;
}
}

bool Player::TakeWhatIsReady()
{
    // The first thing that works ends the turn. The bubble's minute is booked after the look
    // inside, so an empty bubble doesn't use it up. The market waits until one night has passed.
    const ItemOverflowBubble& bubble = *GameLevel::Current->overflowBubble;
    return mouse.Press("CollectQuest") || mouse.Press("CollectRecipe") || TakeDishes() || TakeDailyChest() ||
           (nights > 0 && VisitMarket()) ||
           (!bubble.StoredItems().empty() && IsTimeFor("overflow", 1) && mouse.Tap(bubble, bubble.Object().Position()));
}

bool Player::KeepBusy()
{
    const EnergyManager& energy = *AppInterface::EnergyManager;
    const bool isBrimming = energy.CurrentEnergy() > energy.ActualMaxEnergy(); // and so it doesn't grow
    // The timers stand in front of their chores, so a look that finds nothing is paid for as well:
    // a pet that can't be fed is left alone for 20 minutes. Clearing comes early when energy is
    // above its maximum; otherwise it waits for Tidy, at the end.
    return Serve() || OpenChests() || CookForGuests() || (isBrimming && ClearObstacles()) || FillDailyOrders() ||
           ClaimEventPrizes() || (IsTimeFor("discoveries", 15) && ClaimDiscoveries()) ||
           (IsTimeFor("pet", 20) && FeedPet()) || (IsTimeFor("draw", 10) && DrawForFree()) || Explore() || Tidy();
}

// ---- The kitchen

bool Player::TakeDishes()
{
    const auto found = Sight::All<ApplianceScript>();
    // Held as Refs and tested one by one, because a tap that fails is followed by a look at the
    // next stove, which may be gone by then.
    const std::vector<Ref<ApplianceScript>> stoves(found.begin(), found.end());
    return std::ranges::any_of(stoves, [this](const ApplianceScript* stove)
                               { return stove && stove->IsCookingReady() && mouse.Tap(*stove->BaseItem()); });
}

bool Player::Serve()
{
    // While goods are being fetched for a task elsewhere, no guest is served, or the dish might be
    // given away before it is carried off.
    if (_fetching && _fetching->costType == Purchasing::CostType::Items)
        return false;
    for (const NPCTrader* guest : Guests())
        if (guest->desiredItem->HasAnyStored() && !_supplies.IsReserved(*guest->desiredItem) &&
            MayGive(*guest->desiredItem))
        {
            // The dish gets a Ref of its own, as the guest may have left or changed their wish
            // once tapped. It is still needed for the question that may follow.
            const Ref<BaseItemScript> dish = guest->desiredItem;
            return mouse.Tap(*guest->BaseItem()) && (KeepWhatIsPromised(*dish), true);
        }
    return false;
}

bool Player::MayGive(const BaseItemScript& dish)
{
    // With zero minutes this asks without closing the errand for later. A ban set by
    // KeepWhatIsPromised holds: a question during its five minutes returns before anything is
    // written.
    return IsTimeFor("give " + dish.Name(), 0);
}

/// Somebody else waits for it, says the game. Then others get none for a while.
void Player::KeepWhatIsPromised(const BaseItemScript& dish)
{
    constexpr double minutes = 5;
    // Called for its booking, not for its answer. It succeeds because MayGive has just set the
    // same errand to a time that is past by now, so the name must be built alike in both.
    if (Sight::TopWindow() && Sight::TopWindow()->Name() == "QuestionWindow" && mouse.Press("No"))
        IsTimeFor("give " + dish.Name(), minutes);
}

bool Player::CookForGuests()
{
    std::vector<Ref<BaseItemScript>> wishes;
    for (const NPCTrader* guest : Guests())
        wishes.push_back(guest->desiredItem);
    // A wish that is done or waiting passes the turn to the next guest. Without a source here, the
    // market is tried before going on.
    for (const BaseItemScript* wish : wishes)
        if (const Outcome outcome = _supplies.Stock(*wish, 1);
            outcome == Outcome::Moved || (outcome == Outcome::NoSource && Shop()))
            return true;
    return false;
}

bool Player::FillDailyOrders()
{
    const auto boards = Sight::All<DailyOrderScript>();
    if (boards.empty())
        return false;
    const Ref<DailyOrderScript> board = boards.front();
    for (const DailyOrder& order : DailyOrderScript::Orders(board->CurrentOrders()))
    {
        const auto* kind = ItemFactory::GetPrefabBaseItem(order.itemUniqueId);
        // An order that is complete, or whose dish was lately refused, counts as waiting, so
        // _supplies isn't asked to gather anything for it.
        const Outcome outcome =
            order.isComplete || !MayGive(*kind) ? Outcome::Waiting : _supplies.Stock(*kind, order.requiredQuantity);
        if (outcome == Outcome::Moved)
            return true;
        const int filled = board->CompletedOrderCount();
        if (outcome != Outcome::Done || !mouse.Tap(*board->BaseItem()))
            continue;
        // Tries the buttons in turn until one delivery counts. The window and the count are looked
        // at again before each press, so no second order is delivered by the same visit.
        for (const SceneObject* button : Sight::Buttons("Deliver"))
            if (Sight::TopWindow() && board->CompletedOrderCount() == filled && mouse.Press(*button))
                KeepWhatIsPromised(*kind);
        if (board->CompletedOrderCount() > filled)
            Did("daily order");
        return true;
    }
    return false;
}

// ---- Gifts

bool Player::TakeDailyChest()
{
    const DailyLogInManager& daily = *AppInterface::DailyLogInManager;
    const auto* chest = GameLevel::Current->FindBelow<DailyLogInWorldViewScript>();
    // The minute is booked before the tap, so a tap that fails isn't repeated at once. The deed
    // counts when the chest is no longer ready afterwards.
    if (!chest || !daily.ReadyToCollect() || !IsTimeFor("chest", 1) || !mouse.Tap(*chest, chest->Object().Position()))
        return false;
    if (!daily.ReadyToCollect())
        Did("daily chest");
    return true;
}

bool Player::OpenChests()
{
    LevelItems::Items chests;
    // No energy to consume is what tells a chest from the obstacles that ClearObstacles gathers.
    for (const Consumable* chest : Sight::All<Consumable>())
        if (chest->energyToConsume == 0 && chest->CanConsume())
            chests.push_back(chest->BaseItem());
    const BaseItemScript* nearest = LevelItems::Nearest(chests, LevelItems::CameraPosition());
    // Merging goes first: the nearest chest is opened when it finds no partner within five cells.
    return nearest && (_supplies.Merge(*nearest, tidyDistance) || mouse.Tap(*nearest));
}

bool Player::ClaimDiscoveries()
{
    if (!AppInterface::CompendiumManager->HasUnlockableItems() || !mouse.Press("Collection"))
        return false;
    const int gold = AppInterface::CurrencyManager->goldAmount();
    const auto shines = [](const SceneObject* cell)
    { return cell->Find<UnlockableItemView>() && cell->FindChild("Reward")->IsActive(); };
    // The buttons are looked up anew in each round, because a claim may change the window. Six
    // claims are the most for one visit.
    for (int claims = 0; claims < 6; ++claims)
    {
        const auto cells = Sight::Buttons();
        if (const auto cell = std::ranges::find_if(cells, shines); cell == cells.end() || !mouse.Press(**cell))
            break;
    }
    // Presses alone prove nothing; the deed counts if the gold has grown.
    if (AppInterface::CurrencyManager->goldAmount() > gold)
        Did("discovery");
    return true;
}

bool Player::ClaimEventPrizes()
{
    const Managers::TimedEventManager& events = *AppInterface::TimedEventManager;
    if (!events.Unlocked() || !events.HasUnclaimedRewards() || !IsTimeFor("event", 5) || !mouse.Press("Offers/Events"))
        return false;
    // Noted before the claim, because a higher first tier afterwards is the proof that a prize was
    // taken.
    const int tier = events.FirstTierToClaim();
    if (mouse.Press("State/Claim") && events.FirstTierToClaim() > tier)
        Did("event prize");
    return true;
}

bool Player::FeedPet()
{
    const Ref<PetInstance> pet = GameLevel::Current->FindBelow<PetInstance>();
    if (!pet || !pet->ViewModel())
        return false;
    const auto cat = pet->ViewModel();
    const auto foods = cat->FoodInfos();
    // With no food in store, the last kind on the pet's list is procured, and feeding waits for a
    // later visit.
    if (std::ranges::none_of(foods, [](const PetFoodInfo& food) { return food.FoodItem->HasAnyStored(); }))
        return _supplies.Stock(*foods.back().FoodItem, 1) == Outcome::Moved;
    // Presses the card's button when it is there and taps the pet when it isn't, until a window
    // opens or four tries are over. The Ref is tested each time, as the pet may be replaced
    // meanwhile.
    for (int taps = 0; taps < 4 && pet && !Sight::TopWindow(); ++taps) // the first takes its gift
        if (!mouse.Press("Card/Feed"))
            mouse.Tap(*pet, pet->Object().Position());
    // Level and food are compared together, since food alone might show the same number again
    // after a new level.
    const auto fed = std::pair(cat->Level(), cat->Food());
    if (mouse.Press("Give") && fed != std::pair(cat->Level(), cat->Food()))
        Did("feed a pet");
    return true;
}

bool Player::DrawForFree()
{
    const BaseItemScript* pedlar = LevelItems::First(&Sight::Kind("GrocerPedlar"));
    if (!pedlar || !mouse.Tap(*pedlar))
        return false;
    // A free draw has worked when its button is gone afterwards.
    if (mouse.Press("Action/Free") && Sight::Buttons("Action/Free").empty())
        Did("draw");
    return true;
}

// ---- The board

/// Lifts fog that no quest asks for, with what they can spare.
bool Player::Explore()
{
    for (const TapToClear* cloud : Scene::FindAll<TapToClear>())
    {
        // A copy of the price with the reserve on top, so that CanAfford answers for both: fog for
        // 30 energy needs 30 + 90 = 120, fog for 500 gold needs 2500. Prices in items are turned
        // away below, whatever was added here.
        Purchasing::StoreCost withRest = cloud->costToClear;
        const bool isEnergy = withRest.costType == Purchasing::CostType::Energy;
        withRest.currencyCost += isEnergy ? 2 * energyKeptForQuests : goldKeptForQuests;
        // The timer is asked last, so fog that fails another check doesn't use up the ten minutes.
        if ((isEnergy || withRest.costType == Purchasing::CostType::Gold) && withRest.CanAfford() &&
            !_supplies.IsSavingUp(withRest.costType) && cloud->IsEnabled() && !cloud->IsCleared() &&
            cloud->PreReqsMet() && IsTimeFor("explore", 10))
            return Pay(*cloud);
    }
    return false;
}

bool Player::MergeLeftovers(bool ingredients)
{
    // Ordered by id, so that a kind appears once however many of it lie on the board, and the
    // kinds are tried in the same order each time.
    std::set<BaseItemScript*, decltype([](auto* a, auto* b) { return a->uniqueId < b->uniqueId; })> kinds;
    for (const BaseItemScript* item : Sight::Items())
        if (item->nextMergeItem && !_supplies.IsReserved(*item) && ingredients == bool(item->Find<Storable>()))
            kinds.insert(ItemFactory::GetPrefabBaseItem(item->uniqueId));
    const auto merge = [&](const BaseItemScript* kind)
    {
        // Ingredients merge from six of a kind upwards, other things at once. Both stop when
        // enough of the result is there: three for a producer or a stove, six for the rest.
        const BaseItemScript* next = kind->nextMergeItem;
        const bool isKept = next->Find<Harvestable>() || next->Find<ApplianceScript>();
        return (!ingredients || LevelItems::Count(kind) >= plenty) &&
               LevelItems::Count(next) < (isKept ? enoughToKeep : plenty) && _supplies.Merge(*kind, tidyDistance);
    };
    return std::ranges::any_of(kinds, merge);
}

bool Player::ClearObstacles()
{
    LevelItems::Items obstacles;
    for (const Consumable* obstacle : Sight::All<Consumable>())
        if (obstacle->energyToConsume > 0)
            obstacles.push_back(obstacle->BaseItem());
    const BaseItemScript* nearest = LevelItems::Nearest(obstacles, LevelItems::CameraPosition());
    // At 45 energy nothing is cleared; from 46 on, the nearest obstacle is.
    return nearest && AppInterface::EnergyManager->CurrentEnergy() > energyKeptForQuests &&
           _supplies.Clear(*nearest->Find<Consumable>());
}

bool Player::Harvest()
{
    // A producer is tapped when its charges are full and fewer than six of its product lie on the
    // board, which keeps the board from filling up.
    for (const Harvestable* producer : Sight::All<Harvestable>())
        if (producer->ChargesReadyToCollect() >= producer->maxCharges &&
            LevelItems::Count(producer->tapItemProduction) < plenty)
            return mouse.Tap(*producer->BaseItem());
    return false;
}

/// Merges what no recipe takes, clears what energy allows, and last of all makes finer things of what grows.
bool Player::Tidy()
{
    return MergeLeftovers(false) || ClearObstacles() || Harvest() || MergeLeftovers(true);
}
