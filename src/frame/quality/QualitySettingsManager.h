#pragma once

#include "engine/scene/Component.h"
#include "frame/quality/DeviceQuality.h"

#include <map>

/// Picks one of the quality levels for the device, once at the start.
class QualitySettingsManager : public Component
{
public:
    static inline Ref<QualitySettingsManager> Main;

    std::vector<std::string> qualityLevels; // from the plainest to the richest
    Ref<AndroidQualitySettingsData> androidQualitySettings;

    int CurrentQualityIndex = -1;         // of the rule that decided
    int CurrentPlatformQualityIndex = -1; // its quality, as a number; -1 when the fallback decided

    /// One line each, for support and testers.
    std::string GetDeviceInfo(bool showCurrentQuality, bool showGPUDetail) const;
    const std::string& CurrentLevel() const { return _currentLevel; }
    void SetQualitySetting(const std::string& name);

    DESCRIBE(QualitySettingsManager, (Component), (qualityLevels, androidQualitySettings, SetQualitySetting))

private:
    void OnCreated() override;
    void ChooseForDevice();

    std::string _currentLevel;
};
