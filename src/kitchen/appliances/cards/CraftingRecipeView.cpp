/*
 * Fills a recipe card and carries out what its button does. PopulateCrafting is the way in: it
 * settles on an appliance, writes ingredients, yields and texts, and then sets the button and the
 * locked, unlocked or completed look. Filling also stores CraftDelegate, which CraftButtonClicked
 * runs later, so an owner who wants another action must replace it after each fill. Parts that a
 * layout lacks are skipped.
 */
#include "kitchen/appliances/cards/CraftingRecipeView.h"

#include "engine/ui/Button.h"
#include "engine/ui/Label.h"
#include "frame/util/StringUtils.h"
#include "items/info/CraftingItemView.h"
#include "items/info/ItemHints.h"
#include "items/info/ItemTooltip.h"
#include "items/model/BaseItemScript.h"
#include "kitchen/appliances/ApplianceScript.h"
#include "kitchen/recipes/RecipeInfoExt.h"
#include "kitchen/recipes/RecipeUnlockManager.h"
#include "progression/economy/PlayerLevelManager.h"
#include "ui/SoundManager.h"
#include "ui/binding/StringExtensions.h"
#include "ui/menus/UIManager.h"
#include "ui/widgets/Show.h"
#include "world/GoAndThen.h"

REGISTER_TYPE(CraftingRecipeView)

namespace
{
void WriteOnCard(Label* label, const std::string& text)
{
    if (label)
        label->SetText(text);
}

bool IsUnlockedFor(const PryxParameters::RecipeInfo& recipe, const ApplianceScript* appliance)
{
    // With an appliance its level counts too; without one only the unlocking of the recipe can be
    // checked.
    return appliance ? appliance->MayCook(recipe) : AppInterface::RecipeUnlockManager->IsUnlocked(recipe);
}

void CookFromCard(const PryxParameters::RecipeInfo& recipe, ApplianceScript& appliance, bool needsToMoveCamera)
{
    // The callback runs after the walk there, when the card may show something else, so it keeps
    // its own copy of the recipe.
    if (needsToMoveCamera)
        return GoAndThen(*appliance.BaseItem(),
                         [&appliance, recipe] { appliance.OpenMenuAndHighlightRecipe(recipe, false); });
    AppInterface::UIManager->CloseAllNonOverlayWindows();
    appliance.TryToCraft(recipe);
}
}

void CraftingRecipeView::OnCreated()
{
    Show(validRecipeObjects, false);
    Show(placeholderGraphic, true);
    // The button's own look is remembered before a fill can change it. ShowButtonLook returns to
    // it when the button is neither disabled nor highlighted.
    if (craftButtonImage)
        _originalButtonColor = craftButtonImage->color;
    if (buttonText)
        _originalTextMat = buttonText->style;
}

ApplianceScript* CraftingRecipeView::FindAppliance(const Recipe& recipe)
{
    // Takes the first unlocked appliance whose sets include the recipe. It may be busy or of too
    // low a level; PopulateCraftButton checks that afterwards.
    for (ApplianceScript* appliance : AppInterface::RecipeUnlockManager->GetUnlockedAppliances())
        if (appliance->HasRecipe(recipe))
            return appliance;
    return nullptr;
}

void CraftingRecipeView::PopulateCrafting(const Recipe& recipe, ApplianceScript* appliance, bool needsToMoveCamera,
                                          bool forceCraftButtonInteractable)
{
    Show(validRecipeObjects, true);
    // A card without validRecipeObjects has nothing to put in the placeholder's place, so the
    // placeholder stays visible.
    Show(placeholderGraphic, !validRecipeObjects);
    PopulateIngredients(recipe);
    PopulateYields(recipe);

    // Has to come before the texts and the button, which all use the appliance. If none is found,
    // the time is shown at speed 1, the appliance's name is blank and the button has nothing to
    // cook on.
    if (!appliance)
        appliance = FindAppliance(recipe);
    PopulateNameText(recipe, appliance ? appliance->cookSpeed.Value() : 1);
    WriteOnCard(labelText, appliance ? StringExtensions::GetLocalizedString(appliance->BaseItem()->displayName) : "");
    if (craftButton)
        PopulateCraftButton(recipe, appliance, needsToMoveCamera, forceCraftButtonInteractable);
    ShowState(recipe, appliance);
}

// ---- What it shows

void CraftingRecipeView::PopulateIngredients(const Recipe& recipe)
{
    const auto ingredients = RecipeInfoExt::IngredientQuantities(recipe);
    // The single view shows the first ingredient and the parent below lists them all. A layout may
    // have either or both.
    if (singleIngredientView && !ingredients.empty())
    {
        const auto& [item, count] = ingredients.front();
        singleIngredientView->Populate(item, count, true, true, {}, std::to_string(count));
    }
    if (!ingredientsParent)
        return;
    // A card can be filled repeatedly, so the cells of the last recipe go first. An ingredient
    // without an item is shown with 0 in stock.
    DestroyChildren(*ingredientsParent);
    for (const auto& [item, count] : ingredients)
        AddCell(*ingredientsParent, item, count, true)
            .SetTextWithAmountNeeded(item ? item->StoredQuantity() : 0, count, true);
}

void CraftingRecipeView::PopulateYields(const Recipe& recipe)
{
    const auto yields = RecipeInfoExt::YieldQuantities(recipe);
    if (singleYieldView && !yields.empty())
        singleYieldView->Populate(yields.front().Item, yields.front().Count, true, true);
    if (!yieldsParent)
        return;
    DestroyChildren(*yieldsParent);
    for (const auto& [item, count] : yields)
        AddCell(*yieldsParent, item, count, false);
}

CraftingItemView& CraftingRecipeView::AddCell(SceneObject& parent, BaseItemScript* item, int count, bool isIngredient)
{
    CraftingItemView& cell = Instantiate(*itemViewTemplate, &parent);
    cell.Populate(item, count, true, false);
    cell.hideBackground = !isIngredient;
    cell.Clicked.Add(this, [this, &cell, isIngredient](BaseItemScript* clicked)
                     { ItemView_ItemClicked(clicked, cell, isIngredient); });
    return cell;
}

void CraftingRecipeView::PopulateNameText(const Recipe& recipe, float speed)
{
    WriteOnCard(cookTimeText, StringUtils::ToHMSStringConditional(RecipeInfoExt::ShownCookTime(recipe, speed)));
    WriteOnCard(recipeNameText, recipe.LocalizedName());
    if (effectText)
        effectText->SetText(StringExtensions::GetLocalizedString("Effect: {0}", recipe.LocalizedSignatureDishEffect()));
    WriteOnCard(requiredLevelText, AppInterface::RecipeUnlockManager->LockText(recipe));
}

void CraftingRecipeView::ShowState(const Recipe& recipe, const ApplianceScript* appliance)
{
    // Only a card that has signatureCompletedObjects knows the completed state. On others a
    // signature dish that was already discovered still shows as locked or unlocked. Completed
    // takes precedence over both.
    const bool isCompleted = signatureCompletedObjects && RecipeInfoExt::IsSignatureDish(recipe) &&
                             RecipeInfoExt::MainYieldQuantity(recipe).Item->IsDiscovered();
    const bool isUnlocked = IsUnlockedFor(recipe, appliance);
    Show(levelLockedObjects, !isCompleted && !isUnlocked);
    Show(unlockedObjects, !isCompleted && isUnlocked);
    Show(learnButton, AppInterface::RecipeUnlockManager->IsPending(recipe));
    Show(signatureCompletedObjects, isCompleted);
    if (isCompleted && effectText)
        effectText->Object().SetParent(signatureCompletedObjects, false);
}

// ---- Its button

void CraftingRecipeView::PopulateCraftButton(const Recipe& recipe, ApplianceScript* appliance, bool needsToMoveCamera,
                                             bool isForced)
{
    // canCook is about the moment: an appliance that is free, and ingredients unless the owner
    // waives them. mayCook is about progress: the recipe's lock and the player's level. Both are
    // needed, but isForced overrules them, so a forced button can be pressed even while the
    // appliance is busy.
    const bool canCook =
        appliance && !appliance->IsCooking() && (CanClickWithoutIngredients || appliance->HasIngredients(recipe));
    const bool mayCook =
        IsUnlockedFor(recipe, appliance) && AppInterface::PlayerLevelManager->CurrentLevel() >= recipe.RequiredLevel();
    const bool isInteractable = (canCook && mayCook) || isForced;
    craftButton->interactable = isInteractable;
    ShowButtonLook(isInteractable && highlightedButtonColor &&
                   RecipeInfoExt::MainYieldQuantity(recipe).Item->IsNeeded());

    // Whether the press cooks is fixed when the card is filled, so the card must be filled again
    // after stock or level changes. The appliance is held as a Ref and tested at the press,
    // because it may be gone by then.
    CraftDelegate = [this, recipe, appliance = Ref<ApplianceScript>(appliance), needsToMoveCamera, isInteractable]
    {
        if (!appliance)
            return;
        if (isInteractable)
            return CookFromCard(recipe, *appliance, needsToMoveCamera);
        // With something missing no label appears here; the event hands the first missing item to
        // the owner, who can show where to get it. With nothing missing the label explains and the
        // event carries null.
        const auto missing = appliance->MissingIngredients(recipe);
        if (missing.empty())
            AppInterface::UIManager->SpawnFadingAlertLabel(
                appliance->MayCook(recipe)
                    ? StringExtensions::GetLocalizedString(
                          "{0} in use!", StringExtensions::GetLocalizedString(appliance->BaseItem()->displayName))
                    : AppInterface::RecipeUnlockManager->LockText(recipe));
        InvalidCraftClick.Raise(missing.empty() ? nullptr : missing.front());
    };
}

void CraftingRecipeView::ShowButtonLook(bool isHighlighted)
{
    const auto look = [this](const Color& color, const std::string& textStyle)
    {
        if (craftButtonImage)
            craftButtonImage->color = color;
        if (buttonText)
            buttonText->style = textStyle;
    };
    // Reads the button's interactable flag, so set that before calling. Disabled outranks
    // highlighted, and craftButton must exist.
    if (!craftButton->interactable)
        look(disabledButtonColor, disabledTextMat);
    else if (highlightedButtonColor && isHighlighted)
        look(*highlightedButtonColor, highlightTextMat);
    else
        look(_originalButtonColor, _originalTextMat);
}

void CraftingRecipeView::CraftButtonClicked()
{
    SoundManager::Play(&SoundManager::MenuTap);
    // The copy also keeps the captured recipe alive: CookFromCard still reads it by reference
    // after it has closed the windows, this card's perhaps among them.
    if (const auto action = CraftDelegate) // it may fill this card anew
        action();
}

// ---- Its items

void CraftingRecipeView::ItemView_ItemClicked(BaseItemScript* item, CraftingItemView&, bool isIngredient)
{
    SoundManager::Play(&SoundManager::MenuTap);
    if (!item)
        return;
    // Yields lead to the collection even on cards that use tooltips.
    if (!isIngredient || !useTooltips)
        return ItemHints::ShowInCollection(*item, true);

    Destroy(_currentTooltip);
    // A second tap on the same ingredient clears the item and leaves the tooltip closed; a tap on
    // another one replaces it.
    _currentTooltipItem = item == _currentTooltipItem ? nullptr : item;
    if (!_currentTooltipItem)
        return;
    ItemTooltip& tooltip = Instantiate(*tooltipTemplate, &Object()); // below the cell, the next card would cover it
    _currentTooltip = &tooltip.Object();
    // Stays hidden when PopulateObtaining returns 0, as there would be nothing to read.
    _currentTooltip->SetActive(tooltip.PopulateObtaining(*item) > 0);
}
