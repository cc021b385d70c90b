#pragma once

#include "engine/scene/Component.h"
#include "frame/quality/DeviceQuality.h"

#include "frame/quality/iOSQualitySettingsData.h"
#include <map>

/// Picks one of the quality levels for the device, once at the start.
class QualitySettingsManager : public Component
{
public:
    static inline Ref<QualitySettingsManager> Main;

    Ref<iOSQualitySettingsData> iOSQualitySettings;
    Ref<AndroidQualitySettingsData> androidQualitySettings;
    bool ForceMaxFrameRate = false;
    int MaxFrameRate = 60;

    int CurrentQualityIndex = -1;         // of the rule that decided
    int CurrentPlatformQualityIndex = -1; // its quality, as a number; -1 when the fallback decided

    /// One line each, for support and testers.
    std::string GetDeviceInfo(bool showCurrentQuality, bool showGPUDetail) const;
    const std::string& CurrentLevel() const;
    void ChooseFor(const SystemInfo& device);
    void SetQualitySetting(const std::string& name);

    DESCRIBE(QualitySettingsManager, (Component),
             (iOSQualitySettings, androidQualitySettings, ForceMaxFrameRate, MaxFrameRate, SetQualitySetting))

private:
    void OnCreated() override;
    void ChooseForAndroid(const SystemInfo& device);
    void ChooseForiOS(const SystemInfo& device);

    std::map<std::string, std::size_t> qualityStringMapping; // the engine's levels by name
};
