#include "Gallery.h"
#include "app/DrivenGame.h"
#include "frame/AppInterface.h"
#include "items/model/BaseItemScript.h"
#include "items/model/ItemFactory.h"
#include "items/storage/StoredItemManager.h"
#include "ui/menus/UIManager.h"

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
    {"Carrying", [](DrivenGame&) { AppInterface::UIManager->ShowBoatStorageMenu(); }},
    {"MissingItem", [](DrivenGame&)
     { AppInterface::UIManager->ShowMissingItemWindow(*ItemFactory::GetPrefabBaseItemByName("Crab")); }},
});
