/*
 * Builds the text about what a rise in level has opened, one line for land and one for recipes.
 * Names are collected and localized first, then Line joins them into a localized sentence.
 */
#include "hud/celebrations/LevelNews.h"

#include "engine/scene/SceneObject.h"
#include "frame/AppInterface.h"
#include "kitchen/recipes/RecipeUnlockManager.h"
#include "kitchen/recipes/RecipeViewModel.h"
#include "ui/binding/StringExtensions.h"
#include "world/GameLevel.h"
#include "world/land/TapToClear.h"

#include <fmt/ranges.h>

static std::string Line(const char* text, const std::vector<std::string>& names)
{
    // No names give no text, so a heading never stands alone.
    return names.empty() ? "" : StringExtensions::GetLocalizedString(text, fmt::format("{}", fmt::join(names, ", ")));
}

std::string LevelNewsSince(int lastLevel)
{
    std::vector<std::string> land, recipes;
    if (GameLevel::Current)
        for (const TapToClear* cloud : GameLevel::Current->Object().FindAllBelow<TapToClear>())
            if (cloud->requiredLevel > lastLevel && cloud->PreReqsMet())
                land.push_back(StringExtensions::GetLocalizedString(cloud->displayName));
    for (const auto& recipe : AppInterface::RecipeUnlockManager->PendingUnlockRecipesViewModels())
        if (recipe->RecipeInfo.RequiredLevel() > lastLevel)
            recipes.push_back(recipe->LocalizedName());

    const std::string opened = Line("Land that you can open now: {0}", land);
    const std::string learned = Line("Recipes that you can learn now: {0}", recipes);
    // The line break appears only between two lines that both have text.
    return opened + (opened.empty() || learned.empty() ? "" : "\n") + learned;
}
