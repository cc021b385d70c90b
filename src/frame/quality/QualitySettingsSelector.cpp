/*
 * Switches scene objects on or off by the quality that QualitySettingsManager has chosen. A
 * routine waits for the manager, then goes through the entries once; a later change of quality is
 * not followed.
 */
#include "engine/core/Types.h"
#include "engine/scene/SceneObject.h"
#include "frame/quality/QualitySettingsManager.h"

namespace
{
struct QualityEntry
{
    std::string Description;
    AndroidQualitySettings AndroidQuality = AndroidQualitySettings::BELOW_MIN_SPEC;
    iOSQualitySettings iOSQuality = iOSQualitySettings::BELOW_MIN_SPEC;
    std::vector<Ref<SceneObject>> ManagedObjects;

    // An entry holds a quality for each platform; this picks the one to compare with the manager's
    // number.
    int QualityHere() const
    {
        return SystemInfo::Current().platform == RuntimePlatform::iOS ? int(iOSQuality) : int(AndroidQuality);
    }

    DESCRIBE(QualityEntry, (), (Description, AndroidQuality, iOSQuality, ManagedObjects))
};
REGISTER_TYPE(QualityEntry)

/// Shows only the objects that suit the quality of this device.
class QualitySettingsSelector : public Component
{
public:
    std::vector<QualityEntry> QualityEntries;

    DESCRIBE(QualitySettingsSelector, (Component), (QualityEntries))

private:
    void OnStart() override { Run(Select()); }

    Routine Select()
    {
        // Waits at least once, even if the manager exists already, and then asks ten times a
        // second.
        do
            co_await Seconds(0.1f);
        while (!QualitySettingsManager::Main);
        // An object listed in two entries ends up as the later entry says. Objects in no entry are
        // left alone.
        for (const QualityEntry& entry : QualityEntries)
            for (SceneObject* object : entry.ManagedObjects)
                if (object)
                    object->SetActive(entry.QualityHere() == QualitySettingsManager::Main->CurrentPlatformQualityIndex);
    }
};
REGISTER_TYPE(QualitySettingsSelector)
}
