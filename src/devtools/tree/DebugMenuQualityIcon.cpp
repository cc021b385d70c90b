/*
 * Reads the quality level once at the start, logs it, and picks the icon that fits. The result
 * isn't updated afterwards.
 */
#include "engine/core/Log.h"
#include "engine/core/Types.h"
#include "engine/ui/Image.h"
#include "frame/quality/QualitySettingsManager.h"
#include "ui/widgets/Show.h"

namespace
{
/// Shows the quality level that the device was given.
class DebugMenuQualityIcon : public Component
{
public:
    Ref<Graphic> background;
    Ref<Image> defaultIcon, lowIcon, medIcon, highIcon;

    DESCRIBE(DebugMenuQualityIcon, (Component), (background, defaultIcon, lowIcon, medIcon, highIcon))

private:
    void OnStart() override
    {
        const std::string& level = QualitySettingsManager::Main->CurrentLevel();
        Log::Info("Device quality discovered to be: {}", level);
        // This level has no icon of its own, so the default one stays, on red.
        if (level == "BELOW_MIN_SPEC")
            background->color = {1, 0, 0, 1};
        const std::pair<std::string, Image*> icons[] = {{"Low", lowIcon}, {"Medium", medIcon}, {"High", highIcon}};
        // "Low_Android" and "Low_iOS" both lead to lowIcon. The names must match exactly, and a
        // level that matches none keeps the default icon.
        for (const auto& [quality, icon] : icons)
            if (level == quality + "_Android" || level == quality + "_iOS")
            {
                Show(defaultIcon, false);
                Show(icon, true);
            }
    }
};

REGISTER_TYPE(DebugMenuQualityIcon)
}
