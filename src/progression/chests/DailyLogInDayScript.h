/*
 * Declares the widget for one day: its labels, picture and marks, and the setters through which
 * its owner gives it a reward and a state.
 */
#pragma once

#include "engine/scene/Component.h"

class DailyLogInMenu;
class Image;
class Label;

/// One day in the window of the daily chest.
class DailyLogInDayScript : public Component
{
public:
    Ref<Label> Name, DayText;
    // The leading colons are needed because the member has the same name as its type.
    Ref<::Image> Image;
    Ref<SceneObject> Highlight, collectedMark;

    int DayNumber = 0;
    int RewardID = 0;
    bool isCollected = false;
    // Stays true once set; no method here clears it.
    bool isReadyToCollect = false;
    Ref<DailyLogInMenu> myWindow;

    void SetReward(int day, int itemID);
    void SetCollected();
    void SetReadyToCollect();
    void EnableHighlight();
    void DisableHighlight();

    DESCRIBE(DailyLogInDayScript, (Component), (Name, DayText, Image, Highlight, collectedMark))

private:
    void SetImageAndName(int itemID);
};
