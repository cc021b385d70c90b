#pragma once

#include "engine/core/OrderedMap.h"
#include "items/model/ItemTapMenu.h"
#include "params/records/RecipeInfo.h"

class ApplianceScript;
class CraftingRecipeView;
class GenericView;
class Label;
class TabbedView;

/// The window of an appliance: a card for each of its recipes, the signature dishes on a page of their own.
class ApplianceMenu : public ItemTapMenu
{
public:
    using Recipe = PryxParameters::RecipeInfo;

    Ref<SceneObject> recipesParent, signatureRecipesParent;
    Ref<CraftingRecipeView> recipeViewTemplate, signatureRecipeViewTemplate;
    Ref<Label> titleText;
    // These may be missing.
    Ref<CraftingRecipeView> selectedRecipeView; // with it the other cards only choose what it shows
    Ref<TabbedView> tabView;
    Ref<SceneObject> sigDishBadgeObject;
    Ref<SceneObject> boostBanner, boostBannerSig;
    Ref<GenericView> levelView; // of what sells the appliance's next level

    Ref<ApplianceScript> Appliance;

    void OpenWithItem(BaseItemScript& item) override;
    void CloseMenu() override;
    void UpdateUI();
    void SetSelectedRecipe(const Recipe& recipe);
    void RecipesButtonPressed();

    /// Points at its card.
    void HighlightRecipe(const Recipe& recipe);
    /// The first that a customer waits for and that can be cooked now.
    void HighlightDesiredRecipe();
    CraftingRecipeView* CardOf(const std::string& recipeIdentifier) const;

    DESCRIBE(ApplianceMenu, (ItemTapMenu),
             (recipesParent, signatureRecipesParent, recipeViewTemplate, signatureRecipeViewTemplate, titleText,
              selectedRecipeView, tabView, sigDishBadgeObject, boostBanner, boostBannerSig, levelView,
              RecipesButtonPressed))

private:
    void OfferLevels() const;
    void LayCards();
    void AddCard(const Recipe& recipe);
    bool CanCookSignatureDish() const;

    OrderedMap<std::string, Ref<CraftingRecipeView>> _recipeViews; // by the recipes' identifiers
};
