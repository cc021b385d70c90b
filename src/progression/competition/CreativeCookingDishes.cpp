// A competition's dish from the pantry into the pot, and from there to the judge.

#include "devtools/DebugMenuScript.h"
#include "frame/time/GameTime.h"
#include "items/storage/StoredItemManager.h"
#include "progression/ProgressionWindows.h"
#include "progression/competition/CreativeCookingManager.h"
#include "reports/analytics/CustomEvents.h"
#include "store/payment/PaymentWindow.h"
#include "ui/binding/StringExtensions.h"
#include "ui/menus/UIManager.h"

using namespace CreativeCooking;
using Managers::CreativeCookingManager;

namespace
{
std::vector<int> IdsOf(const Ingredients& ingredients)
{
    std::vector<int> ids;
    for (const auto& ingredient : ingredients)
        ids.push_back(ingredient->uniqueId);
    return ids;
}
}

void CreativeCookingManager::CookDish(DishInfo& dish)
{
    // The ingredients come from the current selection, so a dish other than the selected one can't
    // be started here.
    if (&dish != _selectedDish.get() || !dish.IsUnlocked() || dish.IsCooking() || !CanCookSelectedDish())
        return;
    const Ingredients ingredients = SelectedIngredients();
    // The whole list is checked before anything leaves the pantry, so a shortage at the last
    // ingredient costs the player nothing.
    for (const auto& ingredient : ingredients)
        if (ingredient->StoredQuantity() < SimilarIngredientCountAlreadyInDish(*ingredient))
            return;

    for (const auto& ingredient : ingredients)
        AppInterface::StoredItemManager->RemoveItemID(ingredient->uniqueId, 1);
    // The ids are kept in the dish's state, from which Judge later rebuilds the ingredients.
    SetAt("SetCCDSIngredientsUsedAction", dish.DishIndex, IdsOf(ingredients));
    StartTimer(dish);
    // Must follow StartTimer, since it acts only when there is cooking time left.
    FinishInFastMode(dish);
    DeselectDish();
    CookingStarted.Raise(dish);
    AnalyticsEventService::CustomEvents::LogCompetitionDishStarted(CurrentCompetition(), dish.Dish);
}

// Both flags are in the game state, so that each notice comes once, whatever restarts lie between.
void CreativeCookingManager::UpdateDish(DishInfo& dish)
{
    if (dish.CookTimeRemaining() > TimeSpan() && _noticePause.IsOver())
        FollowTheClock(dish);
    dish.RaisePropertiesChanged(DishInfo::TimerProperties);
    // The member pointer names the flag to read and the action sets that same flag. The flag is
    // written before the event is raised, so a listener that leads back here doesn't set off the
    // notice again.
    const auto tellOnce = [&](bool CompetitionDishState::*didTell, const char* action, const Event<DishInfo&>& notice)
    {
        if (dish.State().*didTell || !_noticePause.IsOver())
            return;
        // The pause covers the time until the flag shows in the state. If it shows at once, the
        // pause ends and another notice may follow in the same update; otherwise the pause stays
        // and holds back a repeat.
        _noticePause.Begin();
        SetAt(action, dish.DishIndex, true);
        if (dish.State().*didTell)
            _noticePause.End();
        notice.Raise(dish);
    };
    if (dish.ShowReadyButton())
        tellOnce(&CompetitionDishState::didTriggerCookingFinishedNotify, "SetCCDSDidTriggerCookingFinishedNotifyAction",
                 CookingFinished);
    if (dish.IsUnlocked())
        tellOnce(&CompetitionDishState::didTriggerUnlockedNotify, "SetCCDSDidTriggerUnlockedNotifyAction",
                 UnlockedDish);
    // Repeated on each update, so a dish that was already cooking when fast mode was turned on is
    // finished too.
    FinishInFastMode(dish);
}

/// Once a clock that was ahead is right, a dish that was done stays done, and another takes its own time.
void CreativeCookingManager::FollowTheClock(DishInfo& dish)
{
    // The caller comes here only with time left, so a set flag means that the clock went back
    // after the dish was done. Say it finished at 15:00 and the clock now reads 12:00: the finish
    // time moves to 12:00 and the dish stays ready. A dish not yet done starts its full time
    // afresh, if its finish time is found to come from a clock that was ahead.
    const bool isDone = dish.State().didTriggerCookingFinishedNotify;
    if (!isDone && !GameTime::IsFromAhead(GetCookFinishTime(dish.DishIndex), dish.TotalCookTime()))
        return;
    // Begun before the correction, so the next updates don't correct the dish again while the
    // pause lasts.
    _noticePause.Begin();
    isDone ? CompleteDishNow(dish) : StartTimer(dish);
}

void CreativeCookingManager::StartTimer(const DishInfo& dish)
{
    // Stores the moment of finishing, not a countdown: 90 minutes begun at 10:00 are saved as
    // 11:30, and no update has to count them down.
    SetAt("SetCCDSCookFinishTimeAction", dish.DishIndex, GameTime::ToEpoch(GameTime::Now() + dish.TotalCookTime()));
}

void CreativeCookingManager::FinishInFastMode(const DishInfo& dish)
{
    if (DebugMenuScript::Says(&DebugMenuScript::IsFastMode) && dish.CookTimeRemaining() > TimeSpan())
        DoAction("DebugFinishCookingDishAction", {{"index", dish.DishIndex}});
}

void CreativeCookingManager::ExpediteDish(DishInfo& dish)
{
    if (!expediteWindow)
        return Log::Error("No expedite window is hooked up for cooking competitions");
    // The remaining time is cut off at zero, so this covers a finished dish as well as one that
    // isn't cooking.
    if (dish.CookTimeRemaining() == TimeSpan())
        return;
    // The payment can come after the dish object has gone, so the callback holds a Ref and tests
    // it.
    const auto paid = [dish = Ref(&dish)]
    {
        if (dish)
            dish->CompleteNow();
    };
    if (PaymentWindow* window = AppInterface::UIManager->CreateAndAddMenu(*expediteWindow))
        window->PopulateTimer(StringExtensions::GetLocalizedString(kLocalizationKey_Expedite_Title),
                              StringExtensions::GetLocalizedString(kLocalizationKey_Expedite_Question),
                              "CreativeCookingManager", dish.Dish->dishName, dish, dish.Dish->icon, paid);
}

void CreativeCookingManager::CompleteDishNow(DishInfo& dish)
{
    if (!dish.IsCooking())
        return;
    // Ends the waiting, not the cooking: with the finish time at this moment nothing remains, but
    // the dish stays in the pot until it is judged.
    SetAt("SetCCDSCookFinishTimeAction", dish.DishIndex, GameTime::EpochNow());
    RaisePropertyChanged();
}

void CreativeCookingManager::CollectDish(DishInfo& dish)
{
    if (!dish.ShowReadyButton())
        return;
    Judge(dish);
    ShowCreativeCookingDishCelebrationMenu();
}

/// Those that were done in time, and that nobody came for.
void CreativeCookingManager::JudgeRest()
{
    // A dish that became ready after the end is left out; one that finished exactly at the end
    // still counts. The celebration menu isn't opened for these.
    for (const auto& dish : _dishes)
        if (dish->ShowReadyButton() && GetCookFinishTime(dish->DishIndex) <= CurrentCompetitionEndTime())
            Judge(*dish);
}

void CreativeCookingManager::Judge(DishInfo& dish)
{
    // Read before the state is emptied below. The score, the saved attempt and the analytics all
    // use this copy.
    const Ingredients ingredients = IngredientsOf(dish.State().ingredientsUsed);
    _judgedDish = dish.Dish;
    _verdict = scoring.TotalPointsForDishWithIngredients(*dish.Dish, ingredients);

    // Goes in at index 0, so the attempts run from newest to oldest.
    const PreviousDishAttempt attempt{dish.Dish->dishName, IdsOf(ingredients), _verdict.total};
    DoAction("InsertCCDSPreviousAttemptAction",
             {{"dishIndex", dish.DishIndex}, {"attemptIndex", 0}, {"value", ToJson(attempt)}});
    // Cleared so that the next cooking of this dish can give its own notice.
    SetAt("SetCCDSDidTriggerCookingFinishedNotifyAction", dish.DishIndex, false);
    if (dish.PreviousHighScore() < _verdict.total)
        SetAt("SetCCDSDishPointsAction", dish.DishIndex, _verdict.total);
    // Together with the emptied ingredient list, this frees the dish for another attempt.
    SetAt("SetCCDSCookFinishTimeAction", dish.DishIndex, CompetitionDishState::NotCooking);
    SetAt("SetCCDSIngredientsUsedAction", dish.DishIndex, Json::array());

    // Comes after the last write, so that listeners find the score, the timer and the ingredients
    // in agreement.
    RaiseEverythingChanged();
    CollectedDish.Raise(dish);
    AnalyticsEventService::CustomEvents::LogCompetitionDishCollected(CurrentCompetition(), dish.Dish, _verdict.total,
                                                                     ingredients);
}

// ---- What is in the pots

bool CreativeCookingManager::HasDishState(int dish) const
{
    return dish >= 0 && dish < int(InternalState().currentCompetitionDishStates.size());
}

const CompetitionDishState& CreativeCookingManager::DishState(int dish) const
{
    // Static, because the function returns a reference. A dish without a saved state, or an index
    // out of range, reads as one with default values.
    static const CompetitionDishState fresh;
    return HasDishState(dish) ? InternalState().currentCompetitionDishStates[dish] : fresh;
}

DateTime CreativeCookingManager::GetCookFinishTime(int dish) const
{
    return IsDishCooking(dish) ? GameTime::ToDateTime(DishState(dish).cookFinishTs) : DateTime();
}

TimeSpan CreativeCookingManager::CookTimeRemaining(int dish) const
{
    // Zero has two meanings: a dish due at 12:00 gives zero at 12:05, and so does a dish that
    // isn't cooking, whose finish time is the default DateTime. Callers that need to tell them
    // apart must ask for more than the time.
    return std::max(GetCookFinishTime(dish) - GameTime::Now(), TimeSpan());
}

int CreativeCookingManager::DishPreviousHighestScore(int dish) const
{
    int highest = 0;
    for (const PreviousDishAttempt& attempt : DishState(dish).previousAttempts)
        highest = std::max(highest, attempt.totalPoints);
    // The list of attempts doesn't decide alone: while the dish has no score, the result is 0
    // whatever the list holds.
    return DishHasScore(dish) ? highest : 0;
}

ActiveCompetitionDishInfo* CreativeCookingManager::FinishedCookingDish() const
{
    // The first match in dish order wins. The pointer is borrowed from _dishes, so it mustn't be
    // kept beyond the life of that list.
    for (const auto& dish : _dishes)
        if (dish->ShowReadyButton())
            return dish.get();
    return nullptr;
}

ActiveCompetitionDishInfo* CreativeCookingManager::NotYetAttemptedDish() const
{
    for (const auto& dish : _dishes)
        if (dish->ShowEnterButton())
            return dish.get();
    return nullptr;
}

std::vector<ActiveCompetitionDishInfo*> CreativeCookingManager::CookingDishes() const
{
    std::vector<DishInfo*> cooking;
    // Being ready is tested separately so that a dish waiting to be collected isn't listed as
    // still cooking.
    for (const auto& dish : _dishes)
        if (dish->IsCooking() && !dish->ShowReadyButton())
            cooking.push_back(dish.get());
    return cooking;
}
