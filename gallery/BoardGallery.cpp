#include "Gallery.h"
#include "app/DrivenGame.h"
#include "engine/content/TemplateReader.h"
#include "frame/AppInterface.h"
#include "frame/levels/SceneManifest.h"
#include "items/ItemWindows.h"
#include "items/model/BaseItemScript.h"
#include "items/model/ItemFactory.h"
#include "items/rewards/MergeBonusManager.h"
#include "items/storage/StoredItemManager.h"
#include "progression/economy/CurrencyManager.h"
#include "store/market/MarketManager.h"
#include "ui/menus/UIManager.h"
#include "world/CameraManager.h"
#include "world/GameLevel.h"
#include "world/GroundManager.h"
#include "world/land/ClusterUnlockMenu.h"
#include "world/land/TapToClear.h"
#include "world/travel/SceneTransitionManager.h"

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
    ShowDesignWindow();
    game.Play("wait 0.5\nlook Slot17_24\nwait 0.6\n" + commands);
}

void OfferABonus(DrivenGame&)
{
    GameLevel& level = *GameLevel::Current;
    level.MergeBonusManager->SpawnMergeBonusItem(
        *level.Ground->AddItem(StoredItemManager::GetItemIdFromKey("Hen"), glm::ivec2(23, 22)));
}

auto TravelTo(const char* level)
{
    return [level](DrivenGame& game)
    {
        AppInterface::SceneTransitionManager->GoToGameLevel(*SceneManifest::Instance().Find(level), false);
        game.Wait(2);
    };
}

void LiftTheFog(DrivenGame& game)
{
    for (TapToClear* cloud : GameLevel::Current->Object().FindAllBelow<TapToClear>(false))
        cloud->DestroySelf();
    game.Wait(10);
}

/// The views of an item that other windows are made of.
void ShowTheWaysToFlour(DrivenGame&)
{
    constexpr const char* file = R"({
      "extends": "@UI/Window",
      "components": ["DefaultMenu"],
      "children": { "Frame": { "children": {
        "TitleBar": { "children": { "Title": { "components": [{ "Label": { "text": "Flour" } }] } } },
        "Model": { "extends": "@UI/Items/Showcase", "rect": { "position": [-240, 0] },
                   "components": [{ "ItemShowcaseNode": { "shownItem": "@Items/Flour" } }] },
        "Ways": { "rect": { "anchor": "center", "position": [100, 0], "size": [460, 220] },
                  "components": ["ListLayout", { "ObtainingViewCodeless": {
                    "itemProperty": "manual @Items/Flour BaseItemScript",
                    "itemViewObtainUseTemplate": "@UI/Items/ObtainLine" } }] } } } } })";
    AppInterface::UIManager->CreateAndAddMenu(
        *TemplateReader::Read("Gallery/Ways", "Ways", Json::parse(file)).Find<DefaultMenu>());
}

void OpenThePantry(DrivenGame& game, const std::string& commands)
{
    ShowPantryWindow();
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
    {"ItemViews", ShowTheWaysToFlour},
    {"IngredientTooltip",
     [](DrivenGame& game)
     { game.Play("look Skillet\nwait 1\ntap Skillet\nwait 1\ntap TomatoSoupCard/Ingredients/IngredientCell"); },
     [](DrivenGame&)
     { GameLevel::Current->Ground->AddItem(StoredItemManager::GetItemIdFromKey("Skillet"), glm::ivec2(24, 22)); }},
    {"BrokenFence",
     [](DrivenGame&) {
         CameraManager::instance->MoveCameraToLocation({13, 0, 14});
     },
     LiftTheFog},
    {"ManorGarden",
     [](DrivenGame&) {
         CameraManager::instance->MoveCameraToLocation({11, 0, 37});
     },
     LiftTheFog},
    {"Wreck",
     [](DrivenGame&) {
         CameraManager::instance->MoveCameraToLocation({10, 0, 10});
     },
     [](DrivenGame& game)
     {
         TravelTo("Expedition1")(game);
         LiftTheFog(game);
     }},
    {"FrostHollow", [](DrivenGame&) {}, TravelTo("Expedition2")},
    {"Carrying", [](DrivenGame&) { ShowBoatStorageMenu(); }},
    {"MissingItem", [](DrivenGame&) { ShowMissingItemWindow(*ItemFactory::GetPrefabBaseItemByName("Crab")); }},
});
