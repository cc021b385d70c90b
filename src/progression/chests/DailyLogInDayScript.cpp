/*
 * Shows one day's reward and its state. SetReward comes first, as it fills the name and turns the
 * highlight off; SetCollected and SetReadyToCollect then change what it set.
 */
#include "progression/chests/DailyLogInDayScript.h"

#include "engine/core/Types.h"
#include "engine/ui/Image.h"
#include "engine/ui/Label.h"
#include "items/model/BaseItemScript.h"
#include "items/model/ItemFactory.h"
#include "ui/binding/StringExtensions.h"
#include "ui/widgets/Show.h"

REGISTER_TYPE(DailyLogInDayScript)

void DailyLogInDayScript::SetReward(int day, int itemID)
{
    DayNumber = day;
    DayText->SetText(StringExtensions::GetLocalizedString("Day {0}", day));
    RewardID = itemID;
    SetImageAndName(itemID);
    DisableHighlight();
}

// Without a prefab for the item, the name and picture stay as they were.
void DailyLogInDayScript::SetImageAndName(int itemID)
{
    const BaseItemScript* reward = ItemFactory::GetPrefabBaseItem(itemID);
    if (!reward)
        return;
    Name->SetText(StringExtensions::GetLocalizedString(reward->displayName));
    Image->sprite = reward->Icon();
}

void DailyLogInDayScript::SetCollected()
{
    isCollected = true;
    // Replaces the reward's name, so a later SetReward would bring the name back.
    Name->SetText(StringExtensions::GetLocalizedString("Collected"));
    Show(collectedMark, true);
}

// Sets the flag as well as the highlight; EnableHighlight alone changes only the look.
void DailyLogInDayScript::SetReadyToCollect()
{
    isReadyToCollect = true;
    EnableHighlight();
}

void DailyLogInDayScript::EnableHighlight()
{
    Show(Highlight, true);
}

void DailyLogInDayScript::DisableHighlight()
{
    Show(Highlight, false);
}
