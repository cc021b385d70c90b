/*
 * Gives two players their own habits through Whim, which returns true when the turn was used and
 * false when it is left for something else. RichPlayer makes room in the pantry, then now and then
 * spends money in a random way; WanderingPlayer travels. Conditions are read from the managers,
 * while the acting goes through the mouse and helpers such as OpenMarket, Pay and Travel. Checks
 * stand before the touch in each chain, so that a wish that can't be met costs no move.
 */
#include "OtherPlayers.h"

#include "Sight.h"
#include "engine/scene/SceneSearch.h"
#include "engine/ui/Button.h"
#include "frame/AppInterface.h"
#include "frame/levels/SceneManifest.h"
#include "items/kinds/Harvestable.h"
#include "items/kinds/Repairable.h"
#include "items/model/ItemFactory.h"
#include "items/storage/StoredItemManager.h"
#include "kitchen/appliances/ApplianceScript.h"
#include "progression/economy/CurrencyManager.h"
#include "progression/economy/EnergyManager.h"
#include "world/land/TapToClear.h"
#include "world/travel/LevelUnlockManager.h"

// ---- Rich and impatient

bool RichPlayer::Whim()
{
    constexpr unsigned sides = 3; // the quests get their turn, too
    // Comes before the dice, since a full pantry would get in the way of whatever follows.
    if (MakeRoom())
        return true;
    // Two turns in three end here.
    if (_dice() % sides)
        return false;
    std::vector whims{&RichPlayer::FillThePurse, &RichPlayer::LiftAnyFog,  &RichPlayer::MendAnything,
                      &RichPlayer::DrawForGems,  &RichPlayer::BuyAnything, &RichPlayer::FinishAnything};
    // Shuffled each time, because any_of stops at the first whim that succeeds and a fixed order
    // would favour the early ones.
    std::ranges::shuffle(whims, _dice);
    return std::ranges::any_of(whims, [this](auto whim) { return (this->*whim)(); });
}

bool RichPlayer::FillThePurse()
{
    constexpr int fewGems = 300, littleGold = 5000, littleEnergy = 60;
    const CurrencyManager& purse = *AppInterface::CurrencyManager;
    // One shortage per turn, gems first. With 250 gems and 100 gold just the gems are tried, even
    // if that fails.
    if (purse.gemsAmount() < fewGems)
        return OpenMarket("GemsTab") && mouse.Press("BuyManyGems") && mouse.Press("Yes");
    // The answer to "Yes" is dropped on purpose: the question may not come up, and the turn has
    // been used either way.
    if (purse.goldAmount() < littleGold)
        return OpenMarket("CoinsTab") && mouse.Press("BuyManyCoins") && (mouse.Press("Yes"), true);
    return AppInterface::EnergyManager->CurrentEnergy() < littleEnergy && OpenMarket("EnergyTab") &&
           mouse.Press("BuyEnergyRefill") && (mouse.Press("Yes"), true);
}

/// Buys more than anybody can cook.
bool RichPlayer::MakeRoom()
{
    const StoredItemManager& pantry = *AppInterface::StoredItemManager;
    // Tomato stands for goods in general. While there is room for it, the pantry isn't opened.
    if (pantry.HasRoomFor(Sight::Kind("Tomato")) || !mouse.Press("Left/Pantry"))
        return false;
    if (mouse.Press("Offer/NewShelf"))
        return mouse.Press("Yes"), true;
    const auto ids = pantry.GetAllStoredItemIds();
    // Throws away what there is most of; on a tie, the first in the list. A pantry without room is
    // taken to hold something, as the result is used unchecked.
    const int most = *std::ranges::max_element(ids, {}, [&](int id) { return pantry.GetCountOfItem(id); });
    return mouse.Press(ItemFactory::GetPrefabBaseItem(most)->displayName) && mouse.Press("Throw away") &&
           mouse.Press("Yes");
}

bool RichPlayer::LiftAnyFog()
{
    return std::ranges::any_of(
        Scene::FindAll<TapToClear>(), [this](const TapToClear* cloud)
        { return cloud->IsEnabled() && !cloud->IsCleared() && cloud->CanDestroy() && Pay(*cloud); });
}

bool RichPlayer::MendAnything()
{
    return std::ranges::any_of(Sight::All<Repairable>(),
                               [this](const Repairable* broken)
                               {
                                   const BaseItemScript* meal = broken->ActualRequiredItem();
                                   // A repair costs either a meal or money. With a meal the stored
                                   // quantity decides, without one the price.
                                   const bool isPaid = meal
                                                           ? meal->StoredQuantity() >= broken->ActualRequiredItemCount()
                                                           : broken->repairCost.CanAfford();
                                   return isPaid && !broken->IsRepairing() && mouse.Tap(*broken->BaseItem());
                               });
}

bool RichPlayer::DrawForGems()
{
    const char* pedlars[] = {"GrocerPedlar", "PetPedlar"};
    const BaseItemScript* pedlar = LevelItems::First(&Sight::Kind(pedlars[_dice() % 2]));
    // The chosen pedlar may not be in this level, which ends the whim. A free draw is taken before
    // a paid one.
    return pedlar && mouse.Tap(*pedlar) && (mouse.Press("Action/Free") || mouse.Press("Action/Pay"));
}

bool RichPlayer::BuyAnything()
{
    if (!OpenMarket("GoodsTab"))
        return false;
    // Names rather than pointers, since Press looks the button up afresh. The test for an empty
    // list also guards the remainder.
    std::vector<std::string> offers;
    for (const SceneObject* button : Sight::Buttons())
        if (button->Name().starts_with("Buy"))
            offers.push_back(button->Name());
    return !offers.empty() && mouse.Press(offers[_dice() % offers.size()]);
}

bool RichPlayer::FinishAnything()
{
    for (const ApplianceScript* stove : Sight::All<ApplianceScript>())
        if (stove->IsCooking() && !stove->IsCookingReady())
            return mouse.Tap(*stove->BaseItem()) && mouse.Press("Buttons/Pay");
    for (const Repairable* broken : Sight::All<Repairable>())
        if (broken->IsRepairing() && !broken->IsCompleted())
            return mouse.Tap(*broken->BaseItem()) && mouse.Press("Buttons/Pay");
    return false;
}

// ---- Always somewhere else

bool WanderingPlayer::Whim()
{
    constexpr unsigned sides = 25;
    const bool hasNews = !Sight::Buttons("Tasks/CollectQuest").empty();
    // A reward to collect makes leaving far likelier: one turn in 2 instead of one in 25.
    if (_dice() % (hasNews ? 2 : sides))
        return false;
    const auto& places = SceneManifest::Instance().entries;
    const SceneManifestEntry& place = *places[_dice() % places.size()];
    const std::string& name = place.LevelIdentifier();
    // Home is always open and is passed to Travel as null. If the place drawn is still locked, the
    // turn goes to something else.
    return (name == "Home" || AppInterface::LevelUnlockManager->IsLevelUnlocked(name)) &&
           Travel(name == "Home" ? nullptr : &place);
}
