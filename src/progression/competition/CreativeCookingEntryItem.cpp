/*
 * Shows the state of the cooking competition on a board item and acts as the source for its
 * progress display. The item's start and the manager's events lead to RefreshLabel, which runs a
 * short routine that clears the old label and chooses a new one. Times and expediting refer to the
 * cooking dish with the least time left, which is searched for on each call, so nothing here has
 * to be kept in step with the manager.
 */
#include "hud/overlays/UIScript.h"
#include "items/model/ItemComponent.h"
#include "progression/ProgressionWindows.h"
#include "progression/competition/CreativeCookingManager.h"
#include "ui/menus/UIManager.h"

using CreativeCooking::ActiveCompetitionDishInfo;

namespace
{
/// The competition's tent on the board. Its label shows the dish that needs the player most.
class CreativeCookingEntryItem : public ItemComponent, public IProgressSource
{
public:
    TimeSpan TotalTime() const override
    {
        const ActiveCompetitionDishInfo* dish = NextDishToFinishCooking();
        return dish ? dish->TotalCookTime() : TimeSpan();
    }

    TimeSpan TimeRemaining() const override
    {
        const ActiveCompetitionDishInfo* dish = NextDishToFinishCooking();
        return dish ? dish->CookTimeRemaining() : TimeSpan();
    }

    bool ExpeditingEnabled() const override { return true; }
    // Also true when no dish is cooking, since the remaining time is zero then.
    bool IsCompleted() const override { return TimeRemaining() <= TimeSpan(); }
    int UsesRemaining() const override { return -1; }
    std::string ToText() const override { return Name(); }

    void CompleteNow() override
    {
        if (ActiveCompetitionDishInfo* dish = NextDishToFinishCooking())
            dish->CompleteNow();
        // The windows are closed and the competition's window opens whether or not a dish was
        // found to complete.
        AppInterface::UIManager->CloseAllNonOverlayWindows();
        ShowCreativeCookingWindow();
    }

    DESCRIBE(CreativeCookingEntryItem, (ItemComponent), ())

private:
    void OnCreated() override
    {
        _competition = AppInterface::CreativeCookingManager;
        // Without a manager nothing is subscribed, and RefreshLabel does nothing either, so the
        // item stays without a label.
        if (!_competition)
            return;
        for (auto* change : {&_competition->FirstTimeOpened, &_competition->UnlockedDish, &_competition->CookingStarted,
                             &_competition->CookingFinished, &_competition->CollectedDish})
            change->Add(this, &CreativeCookingEntryItem::RefreshLabel);
    }

    void OnStart() override { RefreshLabel(); }

    ActiveCompetitionDishInfo* NextDishToFinishCooking() const
    {
        ActiveCompetitionDishInfo* next = nullptr;
        // Dishes with no time left are skipped, whether done or never started. With 0, 40 and 15
        // minutes left, the third is returned; on a tie the earlier dish stays, and if none is
        // cooking the result is null.
        for (const auto& dish : _competition->CurrentCompetitionDishes())
            if (const TimeSpan left = dish->CookTimeRemaining(); left > TimeSpan())
                if (!next || left < next->CookTimeRemaining())
                    next = dish.get();
        return next;
    }

    void RefreshLabel()
    {
        // Stops a routine that is still waiting, so several events within one step end in a single
        // new label and two routines never write to it together.
        _refresh.Stop();
        if (_competition && IsRunning())
            _refresh = Run(ReplaceLabel());
    }

    Routine ReplaceLabel()
    {
        BaseItemScript* const item = BaseItem();
        // Both displays are cleared before the wait and the early exit, so an old label doesn't
        // linger when no new one follows.
        item->UI()->ShowProgressUI(false);
        item->UI()->HideCostUI();
        co_await NextFixedStep();
        if (!_competition->HasShownMainInfoPopup())
            co_return;
        // The order is the priority: a dish ready to collect comes before one not yet tried, and
        // that before one still cooking. With one of each, the icon is that of the ready dish. If
        // none fits, the label stays hidden.
        if (const auto* ready = _competition->FinishedCookingDish())
            item->UI()->ShowProgressUI(true, this, nullptr, {}, ready->Dish->icon);
        else if (const auto* untried = _competition->NotYetAttemptedDish())
            item->UI()->ShowItemCostUI(*item, 0, 0, untried->Dish->icon);
        else if (const auto* cooking = NextDishToFinishCooking())
            item->UI()->ShowProgressUI(true, this, nullptr, {}, cooking->Dish->icon);
    }

    Ref<Managers::CreativeCookingManager> _competition;
    RoutineHandle _refresh;
};
REGISTER_TYPE(CreativeCookingEntryItem)
}
