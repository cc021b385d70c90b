#pragma once

#include "hud/notifications/NotificationRef.h"
#include "hud/overlays/IProgressSource.h"
#include "items/kinds/TapToOpenMenu.h"
#include "params/records/RecipeInfo.h"
#include "params/records/RecipeSetInfo.h"
#include "progression/stats/StatRef.h"

#include <optional>
#include <vector>

class ApplianceRecipe;
class FoodTruck_Index;
class RecipeViewModel;
class SceneManifestEntry;
class SousGorm;
class StoredItemQuantityView;
namespace Stats
{
class MutableValueStat;
class StatModifier;
class StatUpgradeChain;
}

class ApplianceState : public StateRecord
{
public:
    bool isCooking = false; // until the dish is claimed
    bool isCookingReady = false;
    std::string cookingRecipeIdentifier;
    DateTime cookFinishTimeUTC;
    NotificationRef notification;

    DESCRIBE(ApplianceState, (StateRecord),
             (isCooking, isCookingReady, cookingRecipeIdentifier, cookFinishTimeUTC, notification))
};

enum class UsageSound
{
    Frying,
    Construction,
    SowingSeeds,
    None
};
DESCRIBE_ENUM(UsageSound, Frying, Construction, SowingSeeds, None)

/// A skillet, an oven or a food truck: cooks one recipe at a time from what the pantry holds. A tap opens its menu,
/// hurries it, or claims the dish.
///
/// The cook and the claim are in ApplianceScript.cpp; its recipes, level and bonuses in ApplianceSetup.cpp; the show
/// with which a cook begins in ApplianceCookScene.cpp.
class ApplianceScript : public TapToOpenMenu::Persisted<ApplianceState>, public IProgressSource
{
public:
    using Recipe = PryxParameters::RecipeInfo;
    using Recipes = std::vector<std::shared_ptr<ApplianceRecipe>>;

    static inline Event<ApplianceScript&> Created, Destroyed; // on a level
    static inline Event<ApplianceScript&, const Recipe&> StartedCooking, FinishedCooking, ClaimedItem;
    Event<> ReceivedIngredient; // has flown in

    std::vector<std::string> recipeSetIdentifiers;
    Ref<SceneObject> cookingVfx;                                           // a part of it, shown while it cooks
    Ref<SceneObject> finishCookingVfx;                                     // a template, played at the claim
    int expReward = 20, goldReward = 100, energyReward = 5, gemReward = 0; // for getting it
    Ref<BaseItemScript> kitchenScrapItem;
    std::vector<Ref<Stats::StatModifier>> discoveredItemEffects;
    std::vector<Ref<BaseItemScript>> discoveredItemEffectTriggers; // beside them
    Ref<Stats::MutableValueStat> levelIndex;                       // from 0
    Stats::StatRef cookSpeed = Stats::StatRef::One();
    Stats::StatRef goldEarned = Stats::StatRef::One(); // factors of what its dishes earn
    Stats::StatRef expEarned = Stats::StatRef::One();
    Ref<Stats::StatUpgradeChain> levelUpgradeChain;
    bool levelIsSigDishBased = false;
    bool isFoodTruck = true;
    bool disableExpediting = false;
    bool alwaysShowTimerUI = false;
    UsageSound usageSound = UsageSound::Frying;
    Ref<SceneManifestEntry> foundInExpedition;
    Ref<SousGorm> sousGormTemplate;                  // who tosses the ingredients in; none: the cook
    Ref<StoredItemQuantityView> kitchenScrapFloater; // shows for a moment how many scraps there are

    /// On the player's level, or none.
    static ApplianceScript* WithInstanceId(std::int64_t instanceID);

    /// Tells the player that one of this kind is theirs now, and pays its rewards. `source` is for the reports.
    void Celebrate(const std::string& source) const;

    // The cook. A template is idle.
    bool IsCooking() const { return InternalState && InternalState->isCooking; } // also while the dish waits
    bool IsCookingReady() const { return IsCooking() && InternalState->isCookingReady; }
    DateTime CookFinishTimeUTC() const { return InternalState->cookFinishTimeUTC; }
    const std::optional<Recipe>& CookingRecipeInfo() const { return _cookingRecipe; }
    /// The same for bound views.
    std::shared_ptr<RecipeViewModel> CookingRecipe() const;
    static std::vector<BaseItemScript*> MissingIngredients(const Recipe& recipe);
    static bool HasIngredients(const Recipe& recipe);
    /// Nothing happens while it is busy, the recipe is locked or something is missing.
    void TryToCraft(const Recipe& recipe);
    void SkipTime(TimeSpan duration);
    /// A hand shows where it waits, once it is finished.
    void PointAtDish();
    /// Hands out the finished dish, when the pantry has room for it.
    void FinishCooking();

    void DidTapItemUi() override;
    void OpenTapMenu();
    void OpenMenuAndHighlightRecipe(const Recipe& recipe, bool showArrow);

    TimeSpan TotalTime() const override;
    TimeSpan TimeRemaining() const override;
    bool ExpeditingEnabled() const override { return !disableExpediting; }
    bool IsCompleted() const override { return IsCookingReady(); }
    int UsesRemaining() const override { return -1; }
    /// What is hurried for free is claimed, too.
    void CompleteNow() override;
    std::string ToText() const override;

    // What it can cook. These also answer on a template.
    std::vector<PryxParameters::RecipeSetInfo> RecipeSetInfos() const;
    /// Set by set.
    std::vector<Recipe> RecipeInfos() const;
    bool HasRecipe(const Recipe& recipe) const;
    /// The player has learned it, and this appliance is good enough for it.
    bool MayCook(const Recipe& recipe) const;
    /// The first that yields the item.
    std::optional<Recipe> GetRecipeInfo(const BaseItemScript& item) const;
    bool HasSignatureDishes() const;
    int ApplianceLevel() const;
    bool HasSpeedBoost() const { return cookSpeed.Value() > 1; }
    float CookSpeedBoost() const;

    // For its menu. The lists are empty until it has started.
    const Recipes& NormalRecipes() const { return _normalRecipes; }
    const Recipes& SignatureRecipes() const { return _signatureRecipes; }
    /// One that the player has never made.
    bool HasCookableSignatureDish() const;
    bool HasNeededRecipe() const;
    /// It has been served, and the town is better off for good.
    bool HasBonusOf(const BaseItemScript& dish) const;
    std::shared_ptr<ApplianceRecipe> SelectedRecipe() const { return _selectedRecipe; }
    std::shared_ptr<ApplianceRecipe> SelectedSignatureRecipe() const { return _selectedSignatureRecipe; }
    void SetSelectedRecipe(std::shared_ptr<ApplianceRecipe> recipe);
    void SetSelectedSignatureRecipe(std::shared_ptr<ApplianceRecipe> recipe);

    static float CookingZoomInLevel();
    static float CookingZoomOutLevel();

    using Persisted::LoadState;
    void LoadState(const std::shared_ptr<StateRecord>& record) override;
    void LoadDefaultState() override;
    void NotifyStateChanged() override;

    DESCRIBE(ApplianceScript, (ItemComponent),
             (menuTemplate, recipeSetIdentifiers, cookingVfx, finishCookingVfx, expReward, goldReward, energyReward,
              gemReward, kitchenScrapItem, kitchenScrapFloater, discoveredItemEffects, discoveredItemEffectTriggers,
              levelIndex, cookSpeed, goldEarned, expEarned, levelUpgradeChain, levelIsSigDishBased, isFoodTruck,
              disableExpediting, alwaysShowTimerUI, usageSound, foundInExpedition, sousGormTemplate, BaseItem,
              IsCooking, IsCookingReady, CookingRecipe, HasSignatureDishes, ApplianceLevel, HasSpeedBoost,
              CookSpeedBoost, NormalRecipes, SignatureRecipes, HasCookableSignatureDish, HasNeededRecipe,
              SelectedRecipe, SetSelectedRecipe, SelectedSignatureRecipe, SetSelectedSignatureRecipe))

private:
    void OnEnabled() override;
    void OnStart() override;
    void OnFrame() override;
    void OnDisabled() override;
    void OnDestroyed() override;

    bool IsOnTheFire() const { return IsCooking() && !IsCookingReady(); }
    void ShowTimer(const std::string& uniqueNamePrefix);
    void StartTimer();
    void ScheduleNotification();
    void BecomeReady();
    void HandOut(BaseItemScript& yield, int count);
    void KeepScraps(int count);
    void CookingChanged();

    void UpdateDiscoveryBonuses();
    void TellOfBonus(const BaseItemScript& dish) const;
    void LevelChanged();
    void ShowLevelOnModel() const;
    void Select(std::shared_ptr<ApplianceRecipe>& selection, std::shared_ptr<ApplianceRecipe> recipe);

    Routine PlayCookScene(Recipe recipe);
    SousGorm* CallCook() const;
    Routine TossIngredients(Recipe recipe, Ref<SousGorm> cook);

    std::optional<Recipe> _cookingRecipe;
    bool _hasLostItsRecipe = false; // and the save doesn't know yet
    Ref<SceneObject> _handOnDish;
    Recipes _normalRecipes, _signatureRecipes;
    std::shared_ptr<ApplianceRecipe> _selectedRecipe, _selectedSignatureRecipe;
};
