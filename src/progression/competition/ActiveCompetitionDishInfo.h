/*
 * Presents one competition dish both to bound views and to whatever shows progress through
 * IProgressSource. The buttons follow from IsUnlocked, IsCooking and HasScore, and the timers from
 * the manager's two countdowns, to the unlock and to the end of cooking. These values are computed
 * on demand, so a view has to read them again to see a change.
 */
#pragma once

#include "hud/overlays/IProgressSource.h"
#include "ui/binding/IObservable.h"

namespace Managers
{
class CreativeCookingManager;
}

namespace CreativeCooking
{
class CompetitionDish;
struct CompetitionDishState;

/// A dish of the running competition: closed, open, cooking, ready, and open again for another try. One that a window
/// still holds after its competition has ended reads as closed.
class ActiveCompetitionDishInfo : public Referable, public IObservable, public IProgressSource
{
public:
    static const std::vector<std::string_view> TimerProperties;

    ActiveCompetitionDishInfo(Managers::CreativeCookingManager& manager, int dishIndex, CompetitionDish* dish);

    // The place in the manager's list of current dishes, by which the manager is asked about this
    // dish.
    int DishIndex;
    Ref<CompetitionDish> Dish;

    const CompetitionDishState& State() const;
    bool IsUnlocked() const;
    /// Also while it is ready and waits to be collected.
    bool IsCooking() const;
    // Zero points count as no score, so a dish that earned 0 shows the enter button again and not
    // the one for another try.
    bool HasScore() const { return PreviousHighScore() != 0; }
    bool HasPreviousScore() const { return HasScore(); }
    int PreviousHighScore() const;

    TimeSpan TimeUntilUnlock() const;
    TimeSpan TotalCookTime() const;
    TimeSpan CookTimeRemaining() const;
    // A closed dish shows its timer even at zero; an open one only while cooking time is left.
    bool ShouldDisplayTimer() const { return !IsUnlocked() || CookTimeRemaining() > TimeSpan(); }
    std::string TimeUntilUnlockString() const;
    std::string TotalCookTimeString() const;
    std::string CookTimeRemainingString() const;
    std::string TimerString() const;

    // An open dish has exactly one of enter, try again and finish now: cooking decides for the
    // last, and the score chooses between the others. A closed dish has none.
    bool ShowEnterButton() const { return IsUnlocked() && !IsCooking() && !HasScore(); }
    bool ShowTryAgainButton() const { return IsUnlocked() && !IsCooking() && HasScore(); }
    /// Also when the ready button shows, which goes before it.
    bool ShowFinishNowButton() const { return IsUnlocked() && IsCooking(); }
    bool ShowReadyButton() const { return ShowFinishNowButton() && CookTimeRemaining() == TimeSpan(); }

    TimeSpan TotalTime() const override { return TotalCookTime(); }
    // One countdown covers both waits. An open dish with 90 seconds of cooking left gives those 90
    // seconds, a closed one the time until it opens.
    TimeSpan TimeRemaining() const override { return IsUnlocked() ? CookTimeRemaining() : TimeUntilUnlock(); }
    bool ExpeditingEnabled() const override { return true; }
    // Also true of a dish whose competition has ended, since it reads as closed with no time to
    // wait.
    bool IsCompleted() const override { return TimeRemaining() <= TimeSpan(); }
    int UsesRemaining() const override { return -1; }
    void CompleteNow() override;
    std::string ToText() const override;

    DESCRIBE(ActiveCompetitionDishInfo, (),
             (DishIndex, Dish, IsUnlocked, IsCooking, HasScore, HasPreviousScore, PreviousHighScore, TimeUntilUnlock,
              TotalCookTime, CookTimeRemaining, ShouldDisplayTimer, TimeUntilUnlockString, TotalCookTimeString,
              CookTimeRemainingString, TimerString, ShowEnterButton, ShowTryAgainButton, ShowFinishNowButton,
              ShowReadyButton, TotalTime, TimeRemaining))

private:
    bool IsCurrent() const;

    Ref<Managers::CreativeCookingManager> _manager;
};
}
