#pragma once

#include "backend/services/state/QSPersistedManager.h"
#include "engine/core/RetryPause.h"
#include "progression/competition/ActiveCompetitionDishInfo.h"
#include "progression/competition/CreativeCookingState.h"
#include "progression/competition/DishScoring.h"

class PaymentWindow;

namespace CreativeCooking
{
class ActiveCompetitionDishIngredientCategoryInfo;
class ActiveCompetitionIngredientInfo;
class ActiveCompetitionPrizeTierInfo;
class CookingCompetition;
}

namespace Managers
{
/// The cooking competitions, one after the other without end. The player picks ingredients for a dish, cooks it and
/// has it judged; the best scores of all dishes together climb a ladder of prizes.
class CreativeCookingManager : public QSPersistedManager<CreativeCooking::CreativeCookingState>
{
public:
    using DishInfo = CreativeCooking::ActiveCompetitionDishInfo;
    using TierInfo = CreativeCooking::ActiveCompetitionPrizeTierInfo;
    using CategoryInfo = CreativeCooking::ActiveCompetitionDishIngredientCategoryInfo;
    using IngredientInfo = CreativeCooking::ActiveCompetitionIngredientInfo;
    template<class Info>
    using List = std::vector<std::shared_ptr<Info>>;

    static constexpr const char* kLocalizationKey_Expedite_Title = "Complete Now";
    static constexpr const char* kLocalizationKey_Expedite_Question = "Complete this dish now?";

    std::vector<Ref<CreativeCooking::CookingCompetition>> competitions;
    CreativeCooking::DishScoring scoring;
    Ref<PaymentWindow> expediteWindow; // a template

    Event<DishInfo&> FirstTimeOpened, UnlockedDish, CookingStarted, CookingFinished, CollectedDish;

    void Initialize() override;
    bool IsUnlocked() const { return InternalState().isUnlocked; }
    /// Nothing locks it again.
    void SetIsUnlocked(bool unlocked);
    bool HasShownMainInfoPopup() const { return InternalState().hasShownMainInfoPopup; }
    void TryShowMainInfoPopup();
    void TryShowDishInfoPopup();

    // The schedule. A competition starts where the one before it ended.
    void UpdateCurrentCompetition();
    void StartCompetition(int index, DateTime startTime);
    bool HasValidCompetition() const;
    CreativeCooking::CookingCompetition* CurrentCompetition() const;
    DateTime CurrentCompetitionStartTime() const;
    DateTime CurrentCompetitionEndTime() const;
    TimeSpan CurrentTimeRemaining() const;
    std::string CurrentTimeRemainingString() const;
    int CurrentDishIndexUnlocked() const;
    TimeSpan TimeUntilDishUnlocks(int dish) const;

    // The ladder: CreativeCookingPrizes.cpp.
    const List<TierInfo>& CurrentCompetitionTiers() const { return _tiers; }
    int CurrentCompetitionPoints() const;
    int CurrentPrizeTierUnlocked() const;
    int PointsForNextTier() const;
    float CurrentTierProgress() const;
    /// How far the window's bar was filled when it was last seen.
    float ShownProgress() const;
    void SetShownProgress(float progress);
    bool IsRewardClaimed(int tier) const;
    bool HasUnclaimedRewards() const;
    void ClaimReward(int tier);

    // Picking ingredients: CreativeCookingSelection.cpp. Picks last until another dish is selected.
    void SelectDish(std::shared_ptr<DishInfo> dish);
    void DeselectDish() { SelectDish(nullptr); }
    std::shared_ptr<DishInfo> SelectedDish() const { return _selectedDish; }
    bool HasSelectedDish() const { return bool(_selectedDish); }
    const List<CategoryInfo>& SelectedDishIngredientCategories() const { return _categories; }
    void SelectCategory(std::shared_ptr<CategoryInfo> category);
    void DeselectCategory() { SelectCategory(nullptr); }
    std::shared_ptr<CategoryInfo> SelectedCategory() const { return _selectedCategory; }
    bool HasSelectedCategory() const { return bool(_selectedCategory); }
    bool IsDishCategorySelected(int categoryIndex) const;
    const List<IngredientInfo>& SelectedCategoryIngredients() const { return _ingredients; }
    void SelectIngredient(BaseItemScript& ingredient);
    /// Drops the picks that the pantry no longer holds.
    void RecountPantry();
    int SimilarIngredientCountAlreadyInDish(const BaseItemScript& ingredient) const;
    bool CanCookSelectedDish() const;
    std::string CurrentHint() const;
    void ShowPreviousAttempts() { SetViewingPreviousAttempts(true); }
    void ClosePreviousAttempts() { SetViewingPreviousAttempts(false); }
    bool IsViewingPreviousAttempts() const { return _isViewingPreviousAttempts; }
    std::vector<CreativeCooking::PreviousDishAttempt> SelectedDishPreviousAttempts() const;

    // The pots: CreativeCookingDishes.cpp.
    const List<DishInfo>& CurrentCompetitionDishes() const { return _dishes; }
    void CookDish(DishInfo& dish);
    void ExpediteDish(DishInfo& dish);
    void CompleteDishNow(DishInfo& dish);
    void CollectDish(DishInfo& dish);
    /// A dish that an update has added to the running competition has none. It reads as fresh and stays closed.
    bool HasDishState(int dish) const;
    const CreativeCooking::CompetitionDishState& DishState(int dish) const;
    bool IsDishCooking(int dish) const { return DishState(dish).cookFinishTs >= 0; }
    DateTime GetCookFinishTime(int dish) const;
    TimeSpan CookTimeRemaining(int dish) const;
    bool DishHasScore(int dish) const { return DishHighScore(dish) != 0; }
    int DishHighScore(int dish) const { return DishState(dish).dishPoints; }
    int DishPreviousHighestScore(int dish) const;
    // What needs the player; each may be none.
    DishInfo* FinishedCookingDish() const;
    DishInfo* NotYetAttemptedDish() const;
    std::vector<DishInfo*> CookingDishes() const;

    // The last verdict.
    CreativeCooking::CompetitionDish* CookingRewardDish() const { return _judgedDish; }
    int CookingRewardTotalPoints() const { return _verdict.total; }
    const std::vector<CreativeCooking::CookingPointDescription>& CookingRewardPointDescriptions() const
    {
        return _verdict.descriptions;
    }

    // For developers: CreativeCookingDebug.cpp.
    void DEBUG_NextCompetition();
    void DEBUG_ResetProgress();
    void DEBUG_AddPoints(int points);
    void DEBUG_ZeroPoints();
    void DEBUG_GiveAllIngredients();

    DESCRIBE(CreativeCookingManager, (ObservableComponent),
             (competitions, scoring, expediteWindow, IsUnlocked, SetIsUnlocked, HasShownMainInfoPopup,
              HasValidCompetition, CurrentCompetition, CurrentTimeRemaining, CurrentTimeRemainingString,
              CurrentCompetitionTiers, CurrentCompetitionPoints, CurrentPrizeTierUnlocked, PointsForNextTier,
              CurrentTierProgress, ShownProgress, SetShownProgress, HasUnclaimedRewards, SelectedDish, HasSelectedDish,
              SelectedDishIngredientCategories, SelectedCategory, HasSelectedCategory, SelectedCategoryIngredients,
              CanCookSelectedDish, CurrentHint, IsViewingPreviousAttempts, SelectedDishPreviousAttempts,
              CurrentCompetitionDishes, CookingRewardDish, CookingRewardTotalPoints, CookingRewardPointDescriptions))

private:
    std::string StateModelName() const override { return "CreativeCooking"; }
    bool ShouldAutoUpdateState() const override { return false; }
    void OnFrame() override;

    void SetCompetitionTime(std::int64_t startTs, std::int64_t endTs);
    void SetCleanCompetitionState(const CreativeCooking::CookingCompetition& competition, DateTime startTime);
    void SetCompetitionState(const CreativeCooking::CreativeCookingState& state);
    bool WasInterrupted() const;
    void ResumeCompetition();
    void CreateActiveInfos();
    void Judge(DishInfo& dish);
    void JudgeRest();
    /// Before the next one begins. False while a prize waits and can't be paid yet.
    bool ClaimRest();
    void UpdateDish(DishInfo& dish);
    void FollowTheClock(DishInfo& dish);
    void StartTimer(const DishInfo& dish);
    void FinishInFastMode(const DishInfo& dish);
    /// Sends one of the actions that set something of a dish or a tier.
    void SetAt(const std::string& action, int index, const Json& value);
    void RaiseEverythingChanged();

    CreativeCooking::Ingredients SelectedIngredients() const;
    void CreateIngredientInfos();
    void SetViewingPreviousAttempts(bool isViewing);

    List<DishInfo> _dishes;
    List<TierInfo> _tiers;
    RetryPause _schedulePause, _noticePause;
    CreativeCooking::CreativeCookingState _interrupted; // as it was when the clock ended it or began it anew

    std::shared_ptr<DishInfo> _selectedDish;
    List<CategoryInfo> _categories;
    std::shared_ptr<CategoryInfo> _selectedCategory;
    List<IngredientInfo> _ingredients;
    bool _isViewingPreviousAttempts = false;

    Ref<CreativeCooking::CompetitionDish> _judgedDish;
    CreativeCooking::DishScore _verdict;
};
}
