/*
 * Shows a customer's wish, the recipe for it, what it pays, and a button that leads to the next
 * step. The view is filled in one of two ways: for a customer it follows the order's status, for a
 * bare recipe it is a fixed card with a button to dismiss. A status change only marks the view as
 * stale, and OnFrame then redraws the recipe part. The reward cells are made anew by each Populate
 * and aren't touched by that redraw.
 */
#include "kitchen/customers/orders/CustomerOrderView.h"

#include "engine/core/Random.h"
#include "engine/core/Rounding.h"
#include "engine/core/Types.h"
#include "engine/scene/ObjectUniqueName.h"
#include "engine/scene/SceneObject.h"
#include "engine/ui/Button.h"
#include "engine/ui/Image.h"
#include "engine/ui/Label.h"
#include "items/ItemWindows.h"
#include "items/info/CraftingItemView.h"
#include "items/info/ItemHints.h"
#include "items/info/ObtainingAndUsageInfo.h"
#include "items/model/BaseItemScript.h"
#include "items/model/ItemFactory.h"
#include "kitchen/KitchenWindows.h"
#include "kitchen/appliances/ApplianceScript.h"
#include "kitchen/appliances/cards/CraftingRecipeView.h"
#include "kitchen/customers/NPCTrader.h"
#include "kitchen/recipes/OrderStatusManager.h"
#include "kitchen/recipes/RecipeInfoExt.h"
#include "kitchen/recipes/RecipeUnlockManager.h"
#include "ui/binding/StringExtensions.h"
#include "ui/menus/UIManager.h"
#include "ui/widgets/Show.h"
#include "world/FirstPlaced.h"
#include "world/GoAndThen.h"

REGISTER_TYPE(CustomerOrderView)

static void ExplainMissing(BaseItemScript* item)
{
    if (item)
        ShowMissingItemWindow(*item);
}

/// One that is missing is explained, one that is in use is shown.
static void ShowAppliance(BaseItemScript* kind)
{
    if (const auto* inUse = kind ? FirstPlaced<ApplianceScript>(*kind, false) : nullptr)
        GoAndThen(*inUse->BaseItem());
    else
        ExplainMissing(kind);
}

void CustomerOrderView::OnCreated()
{
    if (itemView)
        itemView->Clicked.Add(this, &CustomerOrderView::ItemView_Clicked);
    if (recipeView)
        recipeView->InvalidCraftClick.Add(this, ExplainMissing);
    if (missingApplianceView)
        missingApplianceView->Clicked.Add(this, ShowAppliance);
}

void CustomerOrderView::OnEnabled()
{
    AppInterface::OrderStatusManager->StatusesChanged.Add(this, &CustomerOrderView::MarkStale);
}

void CustomerOrderView::OnDisabled()
{
    // The manager may be gone before the view is, so it is tested here, though not in OnEnabled.
    if (AppInterface::OrderStatusManager)
        AppInterface::OrderStatusManager->StatusesChanged.RemoveAll(this);
}

void CustomerOrderView::OnFrame()
{
    // The mark is cleared whatever the other tests say, and several changes within a frame cost
    // one redraw. The Populate for a bare recipe doesn't set _recipe, so such a card isn't redrawn
    // on its account.
    if (std::exchange(_isStale, false) && _recipe && !IsOver())
        ShowRecipe(*_recipe);
}

bool CustomerOrderView::IsOver() const
{
    // A customer who is gone counts as over too. ShowRecipe uses _customer without a test and
    // relies on this.
    return !_customer || _customer->IsServed();
}

void CustomerOrderView::ItemView_Clicked()
{
    if (_customer)
        ItemHints::ShowInCollection(*_customer->desiredItem, true);
}

void CustomerOrderView::Populate(NPCTrader& customer)
{
    _customer = &customer;
    BaseItemScript& wish = *customer.desiredItem;
    if (phraseText && !phrases.empty())
    {
        const auto said = std::size_t(Random::Range(0, int(phrases.size())));
        _phrase = phrases[said];
        // The name of the dish is translated by itself first and then put into the translated
        // phrase.
        phraseText->SetText(StringExtensions::GetLocalizedString(
            phrases[said], StringExtensions::GetLocalizedString(wish.displayName)));
    }
    ShowPortrait(*customer.BaseItem());
    if (uniqueName)
        uniqueName->SetUniqueName(customer.BaseItem()->displayName + "_button");

    const std::vector<Recipe> recipes = wish.ObtainingUsage()->GetCraftableFromRecipeInfos();
    // Without a recipe the item is shown even if hideItemView is set, as nothing else would
    // picture the wish.
    ShowItem(wish, recipes.empty() || !hideItemView);
    if (recipes.empty())
        Show(recipeView, false);
    else if (recipeView)
        ShowRecipe(_recipe.emplace(recipes.front()));

    ClearRecipeRewards();
    if (!ShowsRewards())
        return;
    for (BaseItemScript* item : customer.RewardItems())
        AddRewardCell().Populate(item, 1, true, true, "+");
    // The recipe's own rewards are listed only when the customer brings none.
    if (customer.RewardItems().empty() && !recipes.empty())
        PopulateRecipeRewards(recipes.front());
}

void CustomerOrderView::Populate(const std::optional<Recipe>& recipe, std::function<void()> craftButtonClicked)
{
    // Without a recipe the view stays as it was, and the callback is dropped.
    if (!recipe)
        return;
    BaseItemScript& dish = *RecipeInfoExt::MainYieldQuantity(*recipe).Item;
    ShowPortrait(dish);
    ShowItem(dish, !hideItemView);
    if (recipeView)
    {
        Show(recipeView, true);
        recipeView->CanClickWithoutIngredients = true;
        recipeView->PopulateCrafting(*recipe, nullptr, false, true);
        // Comes after PopulateCrafting, so that this text and the pressable button are what
        // remains.
        LabelButton("Got it!", true);
        recipeView->CraftDelegate = std::move(craftButtonClicked);
    }
    ClearRecipeRewards();
    if (ShowsRewards())
        PopulateRecipeRewards(*recipe);
}

void CustomerOrderView::ShowPortrait(const BaseItemScript& item) const
{
    if (portraitImage)
        portraitImage->sprite = item.Icon();
    if (nameText)
        nameText->SetText(StringExtensions::GetLocalizedString(item.displayName));
}

void CustomerOrderView::ShowItem(BaseItemScript& item, bool shown) const
{
    Show(itemView, shown);
    if (itemView && shown)
        itemView->Populate(&item, 1, true, false);
}

// ---- The next step

void CustomerOrderView::ShowRecipe(const Recipe& recipe) const
{
    const OrderStatusInfo status = AppInterface::OrderStatusManager->GetOrderStatus(*_customer);
    // The two states are joined into one mask, so either of them is enough.
    const bool lacksAppliance = status.IsAnyOf(OrderStatus::AllAppliancesBusy | OrderStatus::MissingAppliance);
    for (SceneObject* part : missingApplianceObjects)
        Show(part, lacksAppliance);
    // The recipe and the parts about the appliance take turns: one is hidden whenever the other is
    // shown.
    Show(recipeView, !lacksAppliance);
    if (lacksAppliance)
    {
        if (missingApplianceText)
            missingApplianceText->SetText(StringExtensions::GetLocalizedString(
                status.status == OrderStatus::AllAppliancesBusy ? "Appliance is in use:" : "Can't make without:"));
        if (missingApplianceView && status.applianceTemplate)
            missingApplianceView->Populate(status.applianceTemplate->BaseItem(), 1, true, false);
    }
    else
        recipeView->PopulateCrafting(recipe, nullptr, true, false);
    // Also runs while the recipe is hidden, so its button already has the right text and action
    // for this status.
    ShowNextStep(recipe, status);
}

void CustomerOrderView::ShowNextStep(const Recipe& recipe, const OrderStatusInfo& status) const
{
    // The usual step is to go to the appliance. The branches for a pending unlock and for serving
    // replace it, the others only change the label. The status is captured by value, since the
    // click comes long after this call.
    recipeView->CraftDelegate = [status]
    {
        AppInterface::UIManager->CloseAllNonOverlayWindows();
        OrderStatusInfo::GoToAppliance(status, false);
    };
    // Asked before any status, so a recipe that is still to be unlocked offers that first,
    // whatever the state of the order.
    if (AppInterface::RecipeUnlockManager->IsPending(recipe))
    {
        LabelButton("Unlock", true);
        recipeView->CraftDelegate = []
        {
            AppInterface::UIManager->CloseAllNonOverlayWindows();
            ShowRecipeUnlockWindow();
        };
    }
    else if (status.status == OrderStatus::ReadyToServe)
    {
        LabelButton("Serve", true);
        // Has to follow LabelButton, which switches this look off.
        recipeView->ShowButtonLook(true);
        recipeView->CraftDelegate = [customer = _customer]
        {
            // The customer may have left between the drawing of the button and the click.
            if (customer)
                GoAndThen(*customer->BaseItem());
        };
    }
    else if (status.status == OrderStatus::FinishedCooking)
        LabelButton("Ready", true);
    else if (status.status == OrderStatus::CookMissingIngredient)
        LabelButton("Prep", true);
    else if (status.status == OrderStatus::Cooking)
        LabelButton("Cooking", false);
    else if (status.status == OrderStatus::ApplianceInOtherLevel)
        LabelButton("Travel", true);
    else if (recipeView->craftButton)
        LabelButton("Make", recipeView->craftButton->interactable);
}

void CustomerOrderView::LabelButton(const char* text, bool isPressable) const
{
    if (!recipeView->craftButton)
        return;
    recipeView->craftButton->interactable = isPressable;
    // Back to the plain look each time, or the one for serving would outlast its status.
    recipeView->ShowButtonLook(false);
    if (Label* label = recipeView->craftButton->FindBelow<Label>())
        label->SetText(StringExtensions::GetLocalizedString(text));
}

// ---- What it pays

void CustomerOrderView::ClearRecipeRewards() const
{
    if (ShowsRewards())
        DestroyChildren(*rewardViewParent);
}

CraftingItemView& CustomerOrderView::AddRewardCell() const
{
    // Uses the template and the parent without a test, so callers must have asked ShowsRewards
    // first.
    CraftingItemView& cell = Instantiate(*rewardViewTemplate, rewardViewParent);
    cell.hideBackground = true;
    return cell;
}

void CustomerOrderView::PopulateRecipeRewards(const Recipe& recipe) const
{
    const auto floored = [](float value) { return ToWhole(double(std::floor(value))); };
    if (const int least = recipe.BaseEnergyReward(); least > 0)
    {
        // With a base of 10 and a bonus of 0.25 this gives 12.5, rounded down to 12, and the cell
        // reads "+10-12". A bonus of 0.05 gives 10.5, which is 10 again, and the cell shows just
        // "+10".
        const int most = floored((RecipeInfoExt::BonusEnergyMultiplierStatRef(recipe).Value() + 1) * float(least));
        const std::string range =
            most == least ? fmt::format("+{}", least) : StringExtensions::GetLocalizedString("+{0}-{1}", least, most);
        AddRewardCell().Populate(nullptr, least, true, true, "+", range, energyIcon);
    }
    // A trophy needs both a name and a count above zero, otherwise it gets no cell.
    if (!recipe.TrophyReward().empty() && recipe.TrophyRewardCount() > 0)
        AddRewardCell().Populate(ItemFactory::GetPrefabBaseItemByName(recipe.TrophyReward()),
                                 recipe.TrophyRewardCount(), true, true, "+");
    if (!recipe.RareReward().empty())
    {
        // Rounded down as well, so a chance of 0.125 is shown as 12%.
        const int percent = floored(RecipeInfoExt::RareRewardChanceStatRef(recipe).Value() * 100);
        AddRewardCell().Populate(
            ItemFactory::GetPrefabBaseItemByName(recipe.RareReward()), 1, true, true, {},
            StringExtensions::GetLocalizedString("<size=20>{0}%</size>\n<size=16>CHANCE</size>", percent), {}, true);
    }
}
