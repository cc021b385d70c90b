#include "Gallery.h"
#include "app/DrivenGame.h"
#include "frame/AppInterface.h"
#include "items/model/BaseItemScript.h"
#include "items/model/ItemFactory.h"
#include "items/storage/StoredItemManager.h"
#include "kitchen/appliances/ApplianceScript.h"
#include "progression/compendium/CompendiumManager.h"
#include "progression/economy/PlayerLevelManager.h"
#include "progression/stats/PlayerStatsManager.h"
#include "world/FirstPlaced.h"

namespace
{
/// The one of the town, or a new one.
ApplianceScript& ApplianceCalled(const std::string& name)
{
    const BaseItemScript& kind = *ItemFactory::GetPrefabBaseItemByName(name);
    if (auto* placed = FirstPlaced<ApplianceScript>(kind, false))
        return *placed;
    return *GameLevel::Current->Ground->AddItem(kind.uniqueId)->Find<ApplianceScript>();
}

void StockUp(std::initializer_list<const char*> names)
{
    for (const char* name : names)
    {
        const int id = ItemFactory::GetPrefabBaseItemByName(name)->uniqueId;
        AppInterface::CompendiumManager->GainedItem(id);
        AppInterface::StoredItemManager->AddItemID(id, 1);
    }
}

void BecomeASeasonedCook(DrivenGame& game)
{
    for (PlayerLevelManager& player = *AppInterface::PlayerLevelManager; player.CurrentLevel() < 7; player.LevelUp())
        player.GainExp(player.ExpToNextLevel());
    for (const char* name : {"Oven", "Teapot", "PieTruck"})
        ApplianceCalled(name);
    StockUp({"Dough", "Tomato", "Cheese", "Milk", "Berry", "Crab", "Crab", "Butter", "FeastPie"});
    game.Play("wait 2");
    Gallery::CloseWindows(game);
    game.Play("wait 6"); // the reward flies
}
}

[[maybe_unused]] static const bool cookingWindows = Gallery::Add({
    {"Skillet", [](DrivenGame&) { ApplianceCalled("Skillet").DidTapItemUi(); },
     [](DrivenGame&) {
         StockUp({"Tomato", "Tomato", "Egg"});
     }},
    {"Oven", [](DrivenGame&) { ApplianceCalled("Oven").DidTapItemUi(); }, BecomeASeasonedCook},
    {"Teapot", [](DrivenGame&) { ApplianceCalled("Teapot").DidTapItemUi(); }, BecomeASeasonedCook},
    {"SignatureDishes",
     [](DrivenGame&)
     {
         ApplianceScript& truck = ApplianceCalled("PieTruck");
         truck.OpenMenuAndHighlightRecipe(*truck.GetRecipeInfo(*ItemFactory::GetPrefabBaseItemByName("CrabFeast")),
                                          true);
     },
     [](DrivenGame& game)
     {
         BecomeASeasonedCook(game);
         AppInterface::PlayerStatsManager->ActivateSpeedBoost();
     }},
});
