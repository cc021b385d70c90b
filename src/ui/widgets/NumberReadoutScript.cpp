/*
 * The owner writes value; OnFrame sees that it differs from displayedValue and either shows it at
 * once or, with showDeltaValue, shows the change first. Both ways end in SetValueDirectly, which
 * brings all the bookkeeping level again.
 */
#include "ui/widgets/NumberReadoutScript.h"

#include "engine/core/Clock.h"
#include "engine/core/Types.h"
#include "engine/scene/SceneObject.h"
#include "engine/ui/Label.h"
#include "ui/widgets/Show.h"

REGISTER_TYPE(NumberReadoutScript)

void NumberReadoutScript::SetValueDirectly(int newValue)
{
    value = displayedValue = valueBeforeSurge = newValue;
    mostRecentSurgeValue = 0;
    timeLeftInSurge = 0;
    if (ValueLabel)
        ValueLabel->SetText(std::to_string(value));
}

void NumberReadoutScript::SetIconEnabled(bool enabled)
{
    Show(enabledIcon, enabled);
    Show(disabledIcon, !enabled);
}

void NumberReadoutScript::OnFrame()
{
    if (timeLeftInSurge <= 0 && value == displayedValue)
        return;
    if (showDeltaValue)
    {
        const int change = value - valueBeforeSurge;
        // A further change starts the time anew: 100, then 130, then 150 shows "100 + 30", "100 +
        // 50" and at last 150.
        if (change != mostRecentSurgeValue)
        {
            mostRecentSurgeValue = change;
            timeLeftInSurge = surgeDuration;
        }
        timeLeftInSurge -= Clock::frameTime;
        if (ValueLabel)
            ValueLabel->SetText(fmt::format("{} {} {}", valueBeforeSurge, change < 0 ? '-' : '+', std::abs(change)));
        if (timeLeftInSurge > 0)
            return;
    }
    SetValueDirectly(value);
}
