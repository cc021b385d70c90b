#include "Gallery.h"
#include "app/DrivenGame.h"
#include "frame/AppInterface.h"
#include "items/model/BaseItemScript.h"
#include "items/model/ItemFactory.h"
#include "items/storage/StoredItemManager.h"
#include "kitchen/KitchenWindows.h"
#include "kitchen/appliances/ApplianceScript.h"
#include "kitchen/recipes/RecipeUnlockManager.h"
#include "kitchen/recipes/RecipeUnlockWindow.h"
#include "kitchen/recipes/RecipeViewModel.h"
#include "progression/compendium/CompendiumManager.h"
#include "progression/economy/PlayerLevelManager.h"
#include "progression/stats/PlayerStatsManager.h"
#include "store/market/MarketManager.h"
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
    AppInterface::MarketManager->Unlock();
    for (const char* name : {"Oven", "Teapot", "PieTruck"})
        ApplianceCalled(name);
    StockUp({"Dough", "Tomato", "Cheese", "Milk", "Berry", "Crab", "Crab", "Butter", "FeastPie"});
    for (int i = 0; i < 3; ++i) // the celebration, its reward in flight, and offers for the new level
    {
        game.Wait(3);
        Gallery::CloseWindows(game);
    }
}
}

[[maybe_unused]] static const bool cookingWindows = Gallery::Add({
    {"Skillet", [](DrivenGame&) { ApplianceCalled("Skillet").DidTapItemUi(); },
     [](DrivenGame&) {
         StockUp({"Tomato", "Tomato", "Egg"});
     }},
    {"Oven", [](DrivenGame&) { ApplianceCalled("Oven").DidTapItemUi(); }, BecomeASeasonedCook},
    {"Teapot", [](DrivenGame&) { ApplianceCalled("Teapot").DidTapItemUi(); }, BecomeASeasonedCook},
    {"NewRecipes", [](DrivenGame&) { ShowRecipeUnlockWindow(); }, BecomeASeasonedCook},
    {"LearnedRecipe",
     [](DrivenGame& game)
     {
         auto& window = dynamic_cast<RecipeUnlockWindow&>(*ShowRecipeUnlockWindow());
         game.Wait(0.1f);
         const auto pizza = ApplianceCalled("Oven").GetRecipeInfo(*ItemFactory::GetPrefabBaseItemByName("Pizza"));
         AppInterface::RecipeUnlockManager->UnlockRecipe(*pizza);
         window.SetIsViewingUnlockedRecipe(true);
         window.SetActiveRecipe(std::make_shared<RecipeViewModel>(*pizza));
     },
     BecomeASeasonedCook},
    {"SignatureDishes",
     [](DrivenGame&)
     {
         ApplianceScript& truck = ApplianceCalled("PieTruck");
         truck.OpenMenuAndHighlightRecipe(*truck.GetRecipeInfo(*ItemFactory::GetPrefabBaseItemByName("CrabFeast")),
                                          true);
     },
     [](DrivenGame& game)
     {
         AppInterface::PlayerStatsManager->ActivateSpeedBoost();
         BecomeASeasonedCook(game);
     }},
});
