/*
 * Builds the state that the cooking tests start from: extra recipes, placed appliances, stocked
 * ingredients and a raised player level. The helpers work through the game's own managers, so what
 * depends on discovery, unlocking or storage reacts as it does in play. Cook relies on Store, and
 * both look items up by name.
 */
#include "kitchen/Kitchen.h"

#include "engine/content/TemplateReader.h"
#include "engine/core/Files.h"
#include "engine/scene/SceneSearch.h"
#include "engine/ui/Label.h"
#include "hud/notifications/NotificationManager.h"
#include "items/storage/ItemStorageCategory.h"
#include "items/storage/StoredItemManager.h"
#include "kitchen/recipes/OrderStatusManager.h"
#include "kitchen/recipes/RecipeInfoExt.h"
#include "kitchen/recipes/RecipeUnlockManager.h"
#include "params/GeneratedParameterDataLoader.h"
#include "progression/compendium/CompendiumManager.h"
#include "store/Reward.h"
#include "ui/binding/ZimbrelLocalizationManager.h"
#include "ui/widgets/ScrollingLabelPanel.h"

#include <flatbuffers/idl.h>

Kitchen::Kitchen()
{
    AppInterface::NotificationManager = AppInterface::FindAndInitializeManager<NotificationManager>();
    AppInterface::LocalizationManager = ZimbrelLocalizationManager::Create();
    AppInterface::LocalizationManager->Initialize();
}

void Kitchen::Invent(const std::string& recipes)
{
    flatbuffers::Parser parser;
    // The schema has to be parsed first, because the parser needs it to turn the recipe text into
    // binary data. A failed assertion leaves only this function, not the test that called it.
    ASSERT_TRUE(parser.Parse(Files::Read("src/params/parameters.fbs")->c_str())) << parser.error_;
    ASSERT_TRUE(parser.Parse(("{ recipe_info: [" + recipes + "] }").c_str())) << parser.error_;
    // The binary data is loaded into a manager of its own, and its recipes are then added one by
    // one to the table in use, which keeps the shipped ones.
    ParameterManager invented;
    GeneratedParameterDataLoader().LoadData(
        invented,
        std::string(reinterpret_cast<const char*>(parser.builder_.GetBufferPointer()), parser.builder_.GetSize()));
    for (const Recipe& recipe : invented.GetParameters<Recipe>())
        static_cast<ParameterManager&>(*AppInterface::ParameterManager.Get())
            .LoadParameter(recipe, recipe.Identifier());

    // A new manager takes the place of the old one, so no answer worked out before the recipes
    // were added lives on.
    DestroyNow(&AppInterface::OrderStatusManager->Object());
    Open(AppInterface::OrderStatusManager);
}

Kitchen::Recipe Kitchen::RecipeOf(const std::string& identifier)
{
    return AppInterface::ParameterManager->GetParameter<Recipe>(identifier).value();
}

ApplianceScript& Kitchen::Install(const std::string& name, glm::ivec2 cell)
{
    Place(name, cell);
    Pass(0.05f);
    return ApplianceAt(cell);
}

void Kitchen::Cook(ApplianceScript& appliance, const std::string& recipe)
{
    // Ingredients and the unlocked recipe must be there before the appliance is asked to craft.
    for (const auto& [name, count] : RecipeInfoExt::Ingredients(RecipeOf(recipe)))
        Store(name, count);
    AppInterface::RecipeUnlockManager->UnlockRecipe(RecipeOf(recipe));
    appliance.TryToCraft(RecipeOf(recipe));
}

void Kitchen::Store(const std::string& name, int count)
{
    // Storing also marks the item as discovered, which the choice of customer wishes depends on.
    AppInterface::CompendiumManager->GainedItem(Kind(name).uniqueId);
    AppInterface::StoredItemManager->AddItemID(Kind(name).uniqueId, count);
}

void Kitchen::Take(const std::string& name, int count)
{
    EXPECT_TRUE(AppInterface::StoredItemManager->RemoveItemID(Kind(name).uniqueId, count));
}

int Kitchen::PantryRoom()
{
    return AppInterface::StoredItemManager->GetEmptySpaceForCategory(*Kind("Tomato").storageCategory->limit);
}

void Kitchen::ReachLevel(int playerLevel)
{
    // Grants just the experience that is lacking and then levels up, one level at a time. A player
    // already at the level gains nothing.
    for (PlayerLevelManager& player = *AppInterface::PlayerLevelManager; player.CurrentLevel() < playerLevel;
         player.LevelUp())
        player.GainExp(player.ExpToNextLevel());
    AppInterface::PlayerLevelManager->TakeLevelUpReward(); // no window celebrates it
}

std::string Kitchen::LastAlert()
{
    // Gives a new label a moment to appear. Without one the result is an empty text.
    Pass(0.1f);
    const auto alerts = Scene::FindAll<ScrollingLabelPanel>();
    return alerts.empty() ? "" : alerts.back()->FindBelow<Label>()->text;
}

SceneObject& Kitchen::Author(const char* json)
{
    return Instantiate(TemplateReader::Read("Tests/Authored", "Authored", Json::parse(json)));
}
