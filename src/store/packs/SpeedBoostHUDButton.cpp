#include "engine/ui/Label.h"
#include "frame/util/StringUtils.h"
#include "progression/stats/PlayerStatsManager.h"
#include "store/StoreWindows.h"
#include "ui/binding/StringExtensions.h"

namespace
{
/// Praises the speed boost on the HUD, or counts it down.
class SpeedBoostHUDButton : public Component
{
public:
    Ref<Label> timeLabel; // may be missing

    void Open() { ShowSpeedBoostWindow(); }
    /// The message with which the story opens a feature.
    void Unhide() { Open(); }

    DESCRIBE(SpeedBoostHUDButton, (Component), (timeLabel, Open, Unhide))

private:
    void OnFrame() override
    {
        if (!timeLabel || !timeLabel->IsRunning() || !AppInterface::PlayerStatsManager)
            return;
        const TimeSpan remaining = AppInterface::PlayerStatsManager->SpeedBoostTimeRemaining();
        timeLabel->SetText(remaining == TimeSpan() ? StringExtensions::GetLocalizedString("2x Speed!!")
                                                   : StringUtils::ToDHMSString(remaining));
    }
};
REGISTER_TYPE(SpeedBoostHUDButton)
}
