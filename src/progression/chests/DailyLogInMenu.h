#pragma once

#include "ui/menus/DefaultMenu.h"

class DailyLogInDayScript;
class ScrollView;

/// What the daily chest holds, day by day.
class DailyLogInMenu : public DefaultMenu
{
public:
    Ref<DailyLogInDayScript> DayItem; // the template of a day
    Ref<::ScrollView> ScrollView;
    Ref<SceneObject> ItemsList;

    void Init();
    void SetMenuToBeVisible(bool visible) override;

    DESCRIBE(DailyLogInMenu, (DefaultMenu), (DayItem, ScrollView, ItemsList, Init))

private:
    void OnStart() override { Init(); }
};
