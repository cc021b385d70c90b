/*
 * Shows an appliance's recipes as cards and keeps them in step with its level. Opening lays the
 * cards and listens to the level stat; each change lays them all anew, and closing removes the
 * listener. Cards are found by recipe identifier, which the highlighting relies on. If the layout
 * has a selectedRecipeView, the cards only choose what that larger card shows, and the larger card
 * does the cooking; otherwise each card cooks for itself.
 */
#include "kitchen/appliances/menu/ApplianceMenu.h"

#include "engine/scene/ObjectUniqueName.h"
#include "engine/ui/Button.h"
#include "engine/ui/Label.h"
#include "engine/ui/Toggle.h"
#include "items/ItemWindows.h"
#include "items/model/BaseItemScript.h"
#include "kitchen/appliances/ApplianceScript.h"
#include "kitchen/appliances/cards/CraftingRecipeView.h"
#include "kitchen/appliances/menu/RecipePointer.h"
#include "kitchen/customers/NPCTrader.h"
#include "kitchen/recipes/OrderStatusManager.h"
#include "kitchen/recipes/RecipeInfoExt.h"
#include "kitchen/recipes/RecipeUnlockManager.h"
#include "params/IParameterManager.h"
#include "progression/compendium/CompendiumMenu.h"
#include "progression/stats/MutableValueStat.h"
#include "progression/stats/PlayerStatsManager.h"
#include "progression/stats/StatUpgradeChain.h"
#include "store/market/MarketManager.h"
#include "ui/SoundManager.h"
#include "ui/binding/GenericView.h"
#include "ui/binding/StringExtensions.h"
#include "ui/menus/UIManager.h"
#include "ui/widgets/Show.h"
#include "ui/widgets/TabbedView.h"
#include "ui/widgets/UIPointer.h"

REGISTER_TYPE(ApplianceMenu)

void ApplianceMenu::OpenWithItem(BaseItemScript& item)
{
    ItemTapMenu::OpenWithItem(item);
    // Comes before the cards are laid, because they read from this manager whether a recipe is
    // locked, pending or unlocked.
    AppInterface::RecipeUnlockManager->RefreshUnlockedRecipes();
    Appliance = item.Find<ApplianceScript>();
    OfferLevels();
    UpdateUI();
    // A new level can open recipes through MayCook, so the whole menu is drawn again. CloseMenu
    // has to remove this same listener.
    if (Appliance->levelIndex)
        Appliance->levelIndex->AddValueChanged(this, &ApplianceMenu::UpdateUI);
}

/// Not on the first evening: they cost what is sold at the market.
void ApplianceMenu::OfferLevels() const
{
    if (!levelView || !Appliance->levelUpgradeChain || !MarketManager::IsOpen())
        return;
    // The target is set before the view is switched on, so it has its chain by the time it becomes
    // active.
    levelView->SetManualTarget(ObjectRef(Appliance->levelUpgradeChain));
    levelView->Object().SetActive(true);
}

void ApplianceMenu::CloseMenu()
{
    SoundManager::Play(&SoundManager::MenuTap);
    // The appliance can vanish while its menu is open, so it is tested before its stat is touched.
    if (Appliance && Appliance->levelIndex)
        Appliance->levelIndex->RemoveValueChanged(this, &ApplianceMenu::UpdateUI);
    ItemTapMenu::CloseMenu();
}

void ApplianceMenu::RecipesButtonPressed()
{
    if (!Appliance) // the truck has driven off meanwhile
        return CloseMenu();
    if (CompendiumMenu* collection = CompendiumMenu::Open(true))
        collection->RenderAppliance(*Appliance);
}

// ---- Cards

void ApplianceMenu::UpdateUI()
{
    if (!Appliance)
        return;
    titleText->SetText(StringExtensions::GetLocalizedString(Item->displayName));
    LayCards();
    Show(sigDishBadgeObject, CanCookSignatureDish());
    const bool isBoosted = AppInterface::PlayerStatsManager->SpeedBoostActive();
    Show(boostBanner, isBoosted);
    Show(boostBannerSig, isBoosted);
}

void ApplianceMenu::LayCards()
{
    DestroyChildren(*recipesParent);
    DestroyChildren(*signatureRecipesParent);
    // The cards were just destroyed, so the map must not go on offering them to CardOf or
    // HighlightDesiredRecipe.
    _recipeViews.clear();
    if (tabView)
        tabView->EnableAllTabs(); // a card on a hidden page would be created only after it has been filled
    for (const Recipe& recipe : Appliance->RecipeInfos())
        AddCard(recipe);
    if (!tabView)
        return;
    tabView->UpdateAllTabs();
    // Hides the whole row of tabs, reached through the first button's parent, when there is no
    // signature page to switch to. A tabView therefore needs at least one button.
    Show(tabView->tabButtons.front()->Object().Parent(), Appliance->HasSignatureDishes());
}

void ApplianceMenu::AddCard(const Recipe& recipe)
{
    CraftingRecipeView& card = RecipeInfoExt::IsSignatureDish(recipe)
                                   ? Instantiate(*signatureRecipeViewTemplate, signatureRecipesParent)
                                   : Instantiate(*recipeViewTemplate, recipesParent);
    card.Object().SetName(recipe.Identifier() + "Card");
    if (card.craftButton) // the story points at it
        card.craftButton->Object().Add<ObjectUniqueName>().SetUniqueName(recipe.Identifier() + "CookButton");
    // A card that merely selects must work without ingredients. PopulateCrafting reads this flag,
    // so it has to be set first.
    card.CanClickWithoutIngredients = bool(selectedRecipeView);
    card.PopulateCrafting(recipe, Appliance, false, false);
    // Must follow PopulateCrafting, which writes a delegate of its own and would overwrite this
    // one.
    if (selectedRecipeView)
        card.CraftDelegate = [this, recipe] { SetSelectedRecipe(recipe); };
    card.InvalidCraftClick.Add(this,
                               [](BaseItemScript* missing)
                               {
                                   if (missing)
                                       ShowMissingItemWindow(*missing);
                               });
    _recipeViews[recipe.Identifier()] = &card;
}

CraftingRecipeView* ApplianceMenu::CardOf(const std::string& recipeIdentifier) const
{
    const auto* card = _recipeViews.Get(recipeIdentifier);
    return card ? card->Get() : nullptr;
}

bool ApplianceMenu::CanCookSignatureDish() const
{
    const auto recipes = Appliance->RecipeInfos();
    // Dishes that were already discovered count here too, unlike in
    // ApplianceScript::HasCookableSignatureDish.
    return std::any_of(recipes.begin(), recipes.end(),
                       [](const Recipe& recipe)
                       {
                           return RecipeInfoExt::IsSignatureDish(recipe) && RecipeInfoExt::HasIngredients(recipe) &&
                                  AppInterface::RecipeUnlockManager->IsUnlocked(recipe);
                       });
}

void ApplianceMenu::SetSelectedRecipe(const Recipe& recipe)
{
    if (!selectedRecipeView)
        return;
    // This card keeps the delegate from its fill, so its button really cooks.
    selectedRecipeView->PopulateCrafting(recipe, Appliance, false, false);
    for (const auto& [identifier, card] : _recipeViews)
        Show(card->selectedMark, identifier == recipe.Identifier());
}

// ---- Pointing

void ApplianceMenu::HighlightRecipe(const Recipe& recipe)
{
    // A recipe that has no card in this menu is passed over silently.
    CraftingRecipeView* card = CardOf(recipe.Identifier());
    if (!card)
        return;
    if (tabView)
        tabView->SetCurrentTab(RecipePointer::TabOf(recipe));
    // Also while it can't be pressed, for then it tells what is missing.
    const bool isToLearn = card->learnButton && card->learnButton->IsActive();
    // Points at the learn button while the recipe waits to be collected, otherwise at the cook
    // button, and at the card itself if it has none.
    SceneObject& target = isToLearn           ? *card->learnButton
                          : card->craftButton ? card->craftButton->Object()
                                              : card->Object();
    SceneObject* hand = RecipePointer::Show(target, card->Object());
    if (auto* pointer = hand ? hand->Find<UIPointer>() : nullptr)
        pointer->isInside = true;
}

void ApplianceMenu::HighlightDesiredRecipe()
{
    // Goes through the cards in the map's order and stops at the first dish that a guest wants and
    // that is ready to cook, so at most one card is pointed at. If none fits, nothing happens.
    for (const auto& [identifier, card] : _recipeViews)
    {
        // The map holds only identifiers and cards, so the recipe is fetched again. The
        // identifiers came from recipes of this appliance, hence the result is used without a
        // test.
        const Recipe recipe = *AppInterface::ParameterManager->GetParameter<Recipe>(identifier);
        for (const ItemQuantity& yield : RecipeInfoExt::YieldQuantities(recipe))
            if (NPCTrader::IsWanted(*yield.Item) &&
                AppInterface::OrderStatusManager->GetOrderStatus(*yield.Item, 1).status == OrderStatus::ReadyToCook)
                return HighlightRecipe(recipe);
    }
}
