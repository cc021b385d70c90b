#include "Gallery.h"
#include "app/DrivenGame.h"
#include "frame/AppInterface.h"
#include "items/model/BaseItemScript.h"
#include "items/model/ItemFactory.h"
#include "items/rewards/MergeBonusManager.h"
#include "items/storage/StoredItemManager.h"
#include "progression/economy/CurrencyManager.h"
#include "store/market/MarketManager.h"
#include "ui/menus/UIManager.h"
#include "world/GameLevel.h"
#include "world/GroundManager.h"
#include "world/land/ClusterUnlockMenu.h"

namespace
{
void FillTheShelves(DrivenGame&)
{
    const std::pair<const char*, int> stock[] = {{"Tomato", 7}, {"Egg", 3},       {"Flour", 2},    {"Milk", 1},
                                                 {"Wheat", 5},  {"Potato", 2},    {"Crab", 1},     {"TomatoSoup", 2},
                                                 {"Pizza", 1},  {"FlowerPot", 2}, {"Fountain", 1}, {"Bouquet", 1}};
    for (const auto& [name, count] : stock)
        AppInterface::StoredItemManager->AddItemID(StoredItemManager::GetItemIdFromKey(name), count);
}

void OpenTheMarket(DrivenGame& game)
{
    FillTheShelves(game);
    AppInterface::MarketManager->Unlock();
    AppInterface::CurrencyManager->DebugAddGold(300);
    GameLevel::Current->Ground->AddItem(StoredItemManager::GetItemIdFromKey("Fountain"), glm::ivec2(17, 24));
}

void Design(DrivenGame& game, const std::string& commands)
{
    AppInterface::UIManager->ShowDesignWindow();
    game.Play("wait 0.5\nlook Slot17_24\nwait 0.6\n" + commands);
}

void OfferABonus(DrivenGame&)
{
    GameLevel& level = *GameLevel::Current;
    level.MergeBonusManager->SpawnMergeBonusItem(
        *level.Ground->AddItem(StoredItemManager::GetItemIdFromKey("Hen"), glm::ivec2(23, 22)));
}

void OpenThePantry(DrivenGame& game, const std::string& commands)
{
    AppInterface::UIManager->ShowPantryWindow();
    game.Play("wait 0.5\n" + commands);
}
}

[[maybe_unused]] static const bool boardWindows = Gallery::Add({
    {"Pantry", [](DrivenGame& game) { OpenThePantry(game, ""); }, FillTheShelves},
    {"PantryEmpty", [](DrivenGame& game) { OpenThePantry(game, "tap DishesTab"); }},
    {"PantryThrowAway", [](DrivenGame& game) { OpenThePantry(game, "tap TomatoCell"); }, FillTheShelves},
    {"PantryQuestion", [](DrivenGame& game) { OpenThePantry(game, "tap TomatoCell\nwait 0.5\ntap ThrowAway"); },
     FillTheShelves},
    {"Design", [](DrivenGame& game) { Design(game, ""); }, OpenTheMarket},
    {"DesignOwned", [](DrivenGame& game) { Design(game, "tap Slot17_24\nwait 0.6"); }, OpenTheMarket},
    {"DesignOffers", [](DrivenGame& game) { Design(game, "tap Slot17_24\nwait 0.6\ntap OffersTab"); }, OpenTheMarket},
    {"MergeBonus", [](DrivenGame&) {}, OfferABonus},
    {"MergeBonusOffer", [](DrivenGame&) { GameLevel::Current->MergeBonusManager->MergeBonusItems().front()->OnTap(); },
     OfferABonus},
    {"BuyLand", [](DrivenGame& game) { game.Play("look MarketCorner\nwait 1\ntap MarketCorner"); }},
    {"NewLand",
     [](DrivenGame&)
     {
         AppInterface::UIManager->CreateAndAddMenuFromResource<ClusterUnlockMenu>("ClusterUnlockWindow")
             ->SetRewardIcons({{"🍅"}, {"🐔"}, {"Well"}});
     }},
    {"Carrying", [](DrivenGame&) { AppInterface::UIManager->ShowBoatStorageMenu(); }},
    {"MissingItem", [](DrivenGame&)
     { AppInterface::UIManager->ShowMissingItemWindow(*ItemFactory::GetPrefabBaseItemByName("Crab")); }},
});
