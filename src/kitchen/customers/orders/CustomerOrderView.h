#pragma once

#include "engine/core/Sprite.h"
#include "engine/scene/Component.h"
#include "params/records/RecipeInfo.h"

#include <functional>
#include <optional>

class BaseItemScript;
class CraftingItemView;
class CraftingRecipeView;
class Image;
class Label;
class NPCTrader;
class ObjectUniqueName;
struct OrderStatusInfo;

/// The card of an order: who wants what, the next step towards it, and what it pays. It follows what happens meanwhile.
class CustomerOrderView : public Component
{
public:
    using Recipe = PryxParameters::RecipeInfo;

    std::vector<std::string> phrases; // {0} is the wish
    bool hideItemView = true;         // where the recipe shows the dish already
    Sprite goldIcon, energyIcon;

    // Its parts, of which any may be missing.
    Ref<CraftingItemView> itemView;
    Ref<CraftingRecipeView> recipeView;
    Ref<Label> nameText, phraseText;
    Ref<Image> portraitImage;
    Ref<CraftingItemView> rewardViewTemplate;
    Ref<SceneObject> rewardViewParent;
    std::vector<Ref<SceneObject>> missingApplianceObjects; // also shown while it is busy
    Ref<CraftingItemView> missingApplianceView;
    Ref<Label> missingApplianceText;
    Ref<ObjectUniqueName> uniqueName;

    void Populate(NPCTrader& customer);
    /// The customer has got it, or is gone.
    bool IsOver() const;
    /// Which of them the customer says.
    const std::string& Phrase() const { return _phrase; }
    /// A recipe that nobody has ordered yet, with a button that says "Got it!".
    void Populate(const std::optional<Recipe>& recipe, std::function<void()> craftButtonClicked);

    DESCRIBE(CustomerOrderView, (Component),
             (phrases, hideItemView, goldIcon, energyIcon, itemView, recipeView, nameText, phraseText, portraitImage,
              rewardViewTemplate, rewardViewParent, missingApplianceObjects, missingApplianceView, missingApplianceText,
              uniqueName))

private:
    void OnCreated() override;
    void OnEnabled() override;
    void OnDisabled() override;
    void OnFrame() override;
    void MarkStale() { _isStale = true; }
    void ShowPortrait(const BaseItemScript& item) const;
    void ShowItem(BaseItemScript& item, bool shown) const;
    void ShowRecipe(const Recipe& recipe) const;
    void ShowNextStep(const Recipe& recipe, const OrderStatusInfo& status) const;
    void LabelButton(const char* text, bool isPressable) const;
    void ItemView_Clicked();

    bool ShowsRewards() const { return rewardViewParent && rewardViewTemplate; }
    void ClearRecipeRewards() const;
    void PopulateRecipeRewards(const Recipe& recipe) const;
    CraftingItemView& AddRewardCell() const;

    Ref<NPCTrader> _customer;
    std::optional<Recipe> _recipe; // of what the customer wants
    bool _isStale = false;
    std::string _phrase;
};
