/*
 * Builds the list of daily rewards, one row per day, from what the manager reports. The list is
 * rebuilt at the start and whenever the menu is shown, and old rows go first, so repeated calls
 * add no duplicates.
 */
#include "progression/chests/DailyLogInMenu.h"

#include "engine/ui/ListLayout.h"
#include "engine/ui/ScrollView.h"
#include "frame/AppInterface.h"
#include "items/model/BaseItemScript.h"
#include "progression/chests/DailyLogInDayScript.h"
#include "progression/chests/DailyLogInManager.h"

REGISTER_TYPE(DailyLogInMenu)

void DailyLogInMenu::SetMenuToBeVisible(bool visible)
{
    if (visible)
        Init();
    DefaultMenu::SetMenuToBeVisible(visible);
}

void DailyLogInMenu::Init()
{
    const DailyLogInManager& daily = *AppInterface::DailyLogInManager;
    DestroyChildren(*ItemsList);
    for (int day = 1; day <= daily.GetMaximumDaysToCollect(); ++day)
    {
        const BaseItemScript* reward = daily.GetRewardForDay(day);
        if (!reward)
            continue;
        DailyLogInDayScript& row = Instantiate(*DayItem, ItemsList);
        row.myWindow = this;
        row.SetReward(day, reward->uniqueId);
        // With 3 days collected, rows 1 to 3 are marked collected and row 4 is ready if the chest
        // is; later rows keep the plain look.
        if (day <= daily.DailyLogInsCollected())
            row.SetCollected();
        else if (day == daily.DailyLogInsCollected() + 1 && daily.ReadyToCollect())
            row.SetReadyToCollect();
    }
    ItemsList->Find<ListLayout>()->cellSize = DayItem->Find<UiRect>()->size;
    ScrollView->SetNormalizedPosition({0, 1});
}
