#pragma once

#include "engine/core/Color.h"
#include "engine/core/Event.h"
#include "engine/scene/Component.h"
#include "params/records/RecipeInfo.h"

#include <functional>
#include <optional>

class ApplianceScript;
class BaseItemScript;
class Button;
class CraftingItemView;
class Graphic;
class ItemTooltip;
class Label;

/// A recipe card: what goes in, what comes out, and a button that cooks it or leads to its appliance.
/// UI/Kitchen/RecipeCard is one.
class CraftingRecipeView : public Component
{
public:
    using Recipe = PryxParameters::RecipeInfo;

    // Its parts, of which any may be missing.
    Ref<SceneObject> ingredientsParent, yieldsParent;
    Ref<CraftingItemView> itemViewTemplate; // of the cells in these two
    Ref<CraftingItemView> singleYieldView, singleIngredientView;
    Ref<Label> labelText; // the appliance's name
    Ref<Label> recipeNameText, cookTimeText, effectText, requiredLevelText;
    Ref<SceneObject> levelLockedObjects, unlockedObjects, signatureCompletedObjects;
    Ref<SceneObject> validRecipeObjects, placeholderGraphic; // once it is filled, and before
    Ref<SceneObject> selectedMark;
    Ref<SceneObject> learnButton; // in place of the other while the recipe waits to be collected
    Ref<Button> craftButton;
    Ref<Graphic> craftButtonImage;
    Ref<Label> buttonText;

    // The button while it can't be pressed, and while somebody waits for its dish. The texts name styles.
    Color disabledButtonColor{0.75f, 0.73f, 0.7f, 1};
    std::optional<Color> highlightedButtonColor;
    std::string disabledTextMat, highlightTextMat;

    bool useTooltips = false; // a tap on an ingredient tells here where it comes from, not in the compendium
    Ref<ItemTooltip> tooltipTemplate;

    /// Set it before the card is filled.
    bool CanClickWithoutIngredients = false;
    /// What the button does. An owner may replace it after the card is filled.
    std::function<void()> CraftDelegate;
    /// The button was pressed in vain. Tells the first missing ingredient, if there is one.
    Event<BaseItemScript*> InvalidCraftClick;

    /// Without an appliance it takes one of this level. With `needsToMoveCamera` the button only leads there.
    void PopulateCrafting(const Recipe& recipe, ApplianceScript* appliance, bool needsToMoveCamera,
                          bool forceCraftButtonInteractable);
    /// For an owner who has changed whether the button can be pressed.
    void ShowButtonLook(bool isHighlighted);
    void CraftButtonClicked();

    static ApplianceScript* FindAppliance(const Recipe& recipe);

    DESCRIBE(CraftingRecipeView, (Component),
             (ingredientsParent, yieldsParent, itemViewTemplate, singleYieldView, singleIngredientView, labelText,
              recipeNameText, cookTimeText, effectText, requiredLevelText, levelLockedObjects, unlockedObjects,
              signatureCompletedObjects, validRecipeObjects, placeholderGraphic, selectedMark, learnButton, craftButton,
              craftButtonImage, buttonText, disabledButtonColor, highlightedButtonColor, disabledTextMat,
              highlightTextMat, useTooltips, tooltipTemplate, CraftButtonClicked))

private:
    void OnCreated() override;

    void PopulateIngredients(const Recipe& recipe);
    void PopulateYields(const Recipe& recipe);
    CraftingItemView& AddCell(SceneObject& parent, BaseItemScript* item, int count, bool isIngredient);
    void PopulateNameText(const Recipe& recipe, float speed);
    void PopulateCraftButton(const Recipe& recipe, ApplianceScript* appliance, bool needsToMoveCamera, bool isForced);
    void ShowState(const Recipe& recipe, const ApplianceScript* appliance);
    void ItemView_ItemClicked(BaseItemScript* item, CraftingItemView& cell, bool isIngredient);

    Ref<SceneObject> _currentTooltip;
    Ref<BaseItemScript> _currentTooltipItem;
    Color _originalButtonColor;
    std::string _originalTextMat;
};
