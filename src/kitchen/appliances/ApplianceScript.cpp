// The cook: from the pantry onto the fire, and from the fire to the player.

#include "kitchen/appliances/ApplianceScript.h"

#include "devtools/DebugMenuScript.h"
#include "engine/core/Rounding.h"
#include "engine/scene/DestroyLater.h"
#include "engine/ui/LastPress.h"
#include "frame/time/GameTime.h"
#include "hud/notifications/QueuedNotification.h"
#include "hud/overlays/ProgressTimerUI.h"
#include "hud/overlays/UIScript.h"
#include "items/model/BaseItemScript.h"
#include "items/rewards/DooberManager.h"
#include "items/storage/ItemStorageCategory.h"
#include "items/storage/PlaceOrOverflow.h"
#include "items/storage/StoredItemManager.h"
#include "items/storage/windows/StoredItemQuantityView.h"
#include "items/view/BaseItemRendererScript.h"
#include "kitchen/appliances/menu/ApplianceMenu.h"
#include "kitchen/appliances/menu/ApplianceViewCodeless.h"
#include "kitchen/recipes/OrderStatusManager.h"
#include "kitchen/recipes/RecipeInfoExt.h"
#include "kitchen/workers/SousGorm.h"
#include "params/IParameterManager.h"
#include "progression/compendium/CompendiumManager.h"
#include "progression/economy/CurrencyManager.h"
#include "quests/hints/TappyHand.h"
#include "reports/analytics/CustomEvents.h"
#include "ui/SoundManager.h"
#include "ui/binding/StringExtensions.h"
#include "ui/widgets/Show.h"
#include "world/GameLevel.h"

namespace
{
constexpr const char* kLocalizationKey_Notification_Text = "Finished cooking! Check the {0}.";
constexpr float yieldSlideTime = 0.25f;

bool HasRoomForYields(const PryxParameters::RecipeInfo& recipe)
{
    std::vector<BaseItemScript*> items;
    std::vector<int> counts;
    for (const auto& [item, count] : RecipeInfoExt::YieldQuantities(recipe))
        if (item)
        {
            items.push_back(item);
            counts.push_back(count);
        }
    return AppInterface::StoredItemManager->HasRoomForAllItems(items, counts);
}

/// The player has met an appliance that cooks with it.
bool IsOfUse(const BaseItemScript& scrap)
{
    for (const auto& [identifier, appliances] : AppInterface::OrderStatusManager->ApplianceTemplatesForRecipes())
    {
        const auto recipe = AppInterface::ParameterManager->GetParameter<PryxParameters::RecipeInfo>(identifier);
        for (const ItemQuantity& ingredient : RecipeInfoExt::IngredientQuantities(*recipe))
            if (ingredient.Item == &scrap &&
                std::any_of(appliances.begin(), appliances.end(),
                            [](const auto& one) { return one->BaseItem()->IsDiscovered(); }))
                return true;
    }
    return false;
}
}

// ---- Taps

void ApplianceScript::DidTapItemUi()
{
    if (!IsCookingReady() && LastPress::IsSecondClick())
        return; // the first half has taken the dish
    OpenTapMenu();
    if (auto* menu = dynamic_cast<ApplianceMenu*>(CreatedMenu()))
        menu->HighlightDesiredRecipe();
    else if (auto* view = CreatedMenu() ? CreatedMenu()->Find<ApplianceViewCodeless>() : nullptr)
        view->HighlightDesiredRecipe();
}

void ApplianceScript::OpenMenuAndHighlightRecipe(const Recipe& recipe, bool showArrow)
{
    OpenTapMenu();
    if (auto* menu = dynamic_cast<ApplianceMenu*>(CreatedMenu()))
        menu->HighlightRecipe(recipe);
    else if (auto* view = CreatedMenu() ? CreatedMenu()->Find<ApplianceViewCodeless>() : nullptr)
        view->HighlightRecipe(recipe, showArrow);
}

void ApplianceScript::OpenTapMenu()
{
    if (IsCookingReady())
        FinishCooking();
    else if (!IsCooking())
        Persisted::DidTapItemUi();
    else if (ProgressTimerUI* timer = BaseItem()->UI()->ProgressTimerUIInstance(); timer && ExpeditingEnabled())
        timer->InitiateExpedite();
}

// ---- Onto the fire

std::vector<BaseItemScript*> ApplianceScript::MissingIngredients(const Recipe& recipe)
{
    std::vector<BaseItemScript*> missing;
    for (const ItemQuantity& ingredient : RecipeInfoExt::IngredientQuantities(recipe))
        if (ingredient.Item && !ingredient.HasQuantity())
            missing.push_back(ingredient.Item);
    return missing;
}

bool ApplianceScript::HasIngredients(const Recipe& recipe)
{
    return RecipeInfoExt::HasIngredients(recipe);
}

void ApplianceScript::TryToCraft(const Recipe& recipe)
{
    if (IsCooking() || !MayCook(recipe) || !HasIngredients(recipe) || !RecipeInfoExt::MainYieldQuantity(recipe).Item)
        return;
    for (const auto& [ingredient, count] : RecipeInfoExt::IngredientQuantities(recipe))
        if (count > 0)
            AppInterface::StoredItemManager->RemoveItemID(ingredient->uniqueId, count);

    _cookingRecipe = recipe;
    InternalState->isCooking = true;
    InternalState->isCookingReady = false;
    StartTimer();

    std::string name = BaseItem()->displayName;
    std::erase(name, ' ');
    ShowTimer(name + "Appliance");
    StartedCooking.Raise(*this, recipe);
    ScheduleNotification();
    CookingChanged();
    Run(PlayCookScene(recipe));
}

void ApplianceScript::ShowTimer(const std::string& uniqueNamePrefix)
{
    BaseItem()->UI()->ShowProgressUI(true, this, RecipeInfoExt::MainYieldQuantity(*_cookingRecipe).Item,
                                     uniqueNamePrefix);
}

void ApplianceScript::ScheduleNotification()
{
    if (!_cookingRecipe) // somebody who heard of the start has seen it through already
        return;
    const BaseItemScript& item = *BaseItem();
    InternalState->notification.Renew({
        .text = StringExtensions::GetLocalizedString(kLocalizationKey_Notification_Text,
                                                     StringExtensions::GetLocalizedString(item.displayName)),
        .requiredTs = GameTime::ToEpoch(CookFinishTimeUTC()),
        .targetLevel = isFoodTruck ? -1 : GameLevel::Current->UnlockIndex(), // a truck is wherever the player is
        .targetItemInstance = item.instanceID,
        .targetItemPrefab = item.uniqueId,
        .yieldItemId = RecipeInfoExt::MainYieldQuantity(*_cookingRecipe).Item->uniqueId,
        .userClickAction = UserClickAction::GoToAppliance,
    });
}

// ---- Time

TimeSpan ApplianceScript::TotalTime() const
{
    return IsCooking() ? RecipeInfoExt::CookTimeSpan(*_cookingRecipe, cookSpeed.Value()) : TimeSpan();
}

TimeSpan ApplianceScript::TimeRemaining() const
{
    return IsOnTheFire() ? CookFinishTimeUTC() - GameTime::Now() : TimeSpan();
}

void ApplianceScript::OnFrame()
{
    Show(cookingVfx, IsOnTheFire());
    if (IsOnTheFire() && GameTime::PutRight(InternalState->cookFinishTimeUTC, TotalTime(),
                                            RecipeInfoExt::BaseCookTimeSpan(*_cookingRecipe)))
    {
        NotifyStateChanged();
        InternalState->notification.Clear();
        ScheduleNotification();
    }
    if (IsOnTheFire() &&
        (GameTime::Now() >= CookFinishTimeUTC() || DebugMenuScript::Says(&DebugMenuScript::IsFastMode)))
        BecomeReady();
}

void ApplianceScript::BecomeReady()
{
    const Recipe recipe = *_cookingRecipe;
    InternalState->isCookingReady = true;
    BaseItem()->Renderer()->SpawnTappableEffect();
    CookingChanged();
    FinishedCooking.Raise(*this, recipe);
}

void ApplianceScript::StartTimer()
{
    InternalState->cookFinishTimeUTC = GameTime::Now() + TotalTime();
    NotifyStateChanged();
}

void ApplianceScript::SkipTime(TimeSpan duration)
{
    if (!IsOnTheFire())
        return;
    InternalState->cookFinishTimeUTC = CookFinishTimeUTC() - duration;
    NotifyStateChanged();
}

void ApplianceScript::CompleteNow()
{
    const TimeSpan remaining = TimeRemaining();
    const bool isFree = remaining <= AppInterface::CurrencyManager->FreeExpediteTime();
    SkipTime(remaining);
    if (IsOnTheFire())
        BecomeReady();
    if (isFree)
        FinishCooking();
}

std::string ApplianceScript::ToText() const
{
    return Name();
}

// ---- To the player

void ApplianceScript::PointAtDish()
{
    if (AppInterface::QuestManager && IsCookingReady() && !BaseItem()->attachedTappyHand)
        _handOnDish = TappyHand::PutOn(*BaseItem());
}

void ApplianceScript::FinishCooking()
{
    if (!IsCookingReady())
        return;
    const Recipe recipe = *_cookingRecipe;
    if (!HasRoomForYields(recipe))
        return AppInterface::StoredItemManager->AskToOpenPantry();

    const BaseItemScript& item = *BaseItem();
    if (finishCookingVfx)
        Instantiate(*finishCookingVfx).SetPosition(cookingVfx ? cookingVfx->Position() : item.GetPosition());
    item.Renderer()->ClearEffect();
    if (!alwaysShowTimerUI)
        item.UI()->ShowProgressUI(false);
    const int experience = ToNearest(double(expEarned.Value() * float(recipe.ExpOnCraft())));
    AppInterface::DooberManager->SpawnExpDoobers(item.GetPosition(), 0, experience);
    SoundManager::Play(&SoundManager::Collect);
    Destroy(_handOnDish);

    for (const auto& [yield, count] : RecipeInfoExt::YieldQuantities(recipe))
        if (yield)
            HandOut(*yield, count);
    KeepScraps(recipe.KitchenScraps());

    InternalState->isCooking = false;
    InternalState->isCookingReady = false;
    InternalState->notification.Clear();
    ClaimedItem.Raise(*this, recipe);
    if (!IsCooking()) // unless a listener has put on the next one
        _cookingRecipe.reset();
    CookingChanged();
}

void ApplianceScript::HandOut(BaseItemScript& yield, int count)
{
    const BaseItemScript& item = *BaseItem();
    if (StoredItemManager::GoesToPantry(yield))
    {
        AppInterface::DooberManager->SpawnItemDooberToPantry(item.GetPosition(), yield);
        AppInterface::CompendiumManager->GainedItem(yield.uniqueId); // first: a new ingredient brings recipes
        AppInterface::StoredItemManager->AddItemID(yield.uniqueId, count);
    }
    else
        for (int i = 0; i < count; ++i)
            if (const BaseItemScript* placed = PlaceOrOverflow(yield, item, item.GetPosition()))
                placed->Renderer()->LerpViewFromPointOverTime(item.GetPosition(), yieldSlideTime);
    AnalyticsEventService::CustomEvents::LogItemGained("ApplianceScript", &item, &yield, count);
}

void ApplianceScript::KeepScraps(int count)
{
    if (!kitchenScrapItem || count <= 0 || !IsOfUse(*kitchenScrapItem))
        return;
    StoredItemManager& pantry = *AppInterface::StoredItemManager;
    if (const ItemStorageCategory* shelf = kitchenScrapItem->storageCategory; shelf && shelf->limit)
        count = std::min(count, pantry.GetEmptySpaceForCategory(*shelf->limit));
    if (count <= 0)
        return;
    AppInterface::CompendiumManager->GainedItem(kitchenScrapItem->uniqueId);
    pantry.AddItemID(kitchenScrapItem->uniqueId, count);
    if (!kitchenScrapFloater)
        return;
    StoredItemQuantityView* floater = BaseItem()->UI()->ShowUI(*kitchenScrapFloater);
    floater->PopulateFromStorage(*kitchenScrapItem, true, true);
    Run(DestroyLater(&floater->Object(), 2));
}

// ---- The save

void ApplianceScript::CookingChanged()
{
    static const std::vector<std::string_view> CookingFields{"IsCooking", "IsCookingReady", "CookingRecipeInfo",
                                                             "CookingRecipe"};
    Guarded("A view of an appliance failed", [this] { RaisePropertiesChanged(CookingFields); });
    NotifyStateChanged();
}

void ApplianceScript::NotifyStateChanged()
{
    InternalState->cookingRecipeIdentifier = _cookingRecipe ? _cookingRecipe->Identifier() : std::string();
    Persisted::NotifyStateChanged();
}

void ApplianceScript::LoadDefaultState()
{
    Persisted::LoadDefaultState();
    _cookingRecipe.reset();
}

void ApplianceScript::LoadState(const std::shared_ptr<StateRecord>& record)
{
    Persisted::LoadState(record);
    _cookingRecipe.reset();
    if (!IsCooking())
        return;
    _cookingRecipe = AppInterface::ParameterManager->GetParameter<Recipe>(InternalState->cookingRecipeIdentifier);
    if (_cookingRecipe)
        return ShowTimer({});

    Log::Error("{} was cooking '{}', which is no recipe any more. It is free again.", Name(),
               InternalState->cookingRecipeIdentifier);
    InternalState->notification.Clear();
    LoadDefaultState();
    _hasLostItsRecipe = true;
}
