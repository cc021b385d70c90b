/*
 * Writes the countdown of the daily chest onto two labels. Each frame works out the whole seconds
 * left, and the texts are written again only when that number differs from the last one shown.
 */
#include "progression/chests/DailyLogInProgressUI.h"

#include "engine/core/Rounding.h"
#include "engine/scene/SceneObject.h"
#include "engine/ui/Label.h"
#include "engine/view/WorldLabel.h"
#include "frame/AppInterface.h"
#include "progression/chests/DailyLogInManager.h"
#include "ui/binding/LocalizationManager.h"
#include "ui/binding/StringExtensions.h"

REGISTER_TYPE(DailyLogInProgressUI)

namespace
{
// A null object, or one with neither kind of label, is skipped.
void WriteOn(const SceneObject* object, const std::string& text)
{
    if (auto* label = object ? object->Find<Label>() : nullptr)
        label->SetText(text);
    else if (auto* sign = object ? object->Find<WorldLabel>() : nullptr)
        sign->text = text;
}
}

std::string DailyLogInProgressUI::TimerText(int secondsLeft)
{
    // 3900 seconds give 1 hour and 65 % 60 = 5 minutes. Seconds appear only below one minute.
    const int hours = secondsLeft / 3600, minutes = secondsLeft / 60 % 60;
    if (hours > 0)
        return StringExtensions::GetLocalizedString("{0:#}h {1:#}m", hours, minutes);
    if (minutes > 0)
        return StringExtensions::GetLocalizedString("{0}m", minutes);
    return secondsLeft > 0 ? StringExtensions::GetLocalizedString("{0}s", secondsLeft)
                           : StringExtensions::GetLocalizedString("Collect!");
}

void DailyLogInProgressUI::OnStart()
{
    // Forgetting the number makes the next frame write both labels in the new language, even if
    // the seconds are the same.
    LocalizationManager::TextsChanged.Add(this, [this] { _shownSeconds.reset(); });
}

void DailyLogInProgressUI::OnFrame()
{
    const DailyLogInManager* daily = AppInterface::DailyLogInManager;
    if (!daily)
        return;
    const int secondsLeft = ToWhole(daily->GetCollectionIntervalSeconds() - daily->GetSecondsSinceCollection());
    // An empty optional equals no number, so the first frame writes too.
    if (std::exchange(_shownSeconds, secondsLeft) == secondsLeft)
        return;
    WriteOn(timerLabelText, StringExtensions::GetLocalizedString(secondsLeft > 0 ? "Daily Chest in:" : "Ready to"));
    WriteOn(timerText, TimerText(secondsLeft));
}
