#include "frame/quality/QualitySettingsManager.h"

#include "engine/core/EnumName.h"
#include "engine/core/Log.h"
#include "engine/core/Types.h"

REGISTER_TYPE(QualitySettingsManager)

void QualitySettingsManager::OnCreated()
{
    Main = this;
    Log::Info("{}", GetDeviceInfo(true, true));
    if (androidQualitySettings)
        ChooseForDevice();
    else
        Log::Error("Missing Android Quality Settings in {}", Name());
}

void QualitySettingsManager::ChooseForDevice()
{
    const auto rule = androidQualitySettings->FindRule(SystemInfo::Current());
    if (!rule)
        return SetQualitySetting("BELOW_MIN_SPEC");
    const AndroidQualitySettingsRecords& record = androidQualitySettings->QualitySettingsRecords[*rule];
    if (record.RuleType == RuleTypes::FALLBACK)
    {
        double cpu = 0, memory = 0, total = 0;
        const std::string quality = EnumName(
            androidQualitySettings->CalcFallbackQualitySettings(DeviceHardware::FromSystemInfo(), cpu, memory, total));
        Log::Info("Calculated fallback device quality settings: {}, scores ({}/{}/{})", quality, cpu, memory, total);
        return SetQualitySetting(quality);
    }
    CurrentQualityIndex = int(*rule);
    CurrentPlatformQualityIndex = int(record.AndroidQualitySetting);
    const std::string quality = EnumName(record.AndroidQualitySetting);
    Log::Info("Found rule match for device quality: {}: {}", EnumName(record.RuleType), quality);
    SetQualitySetting(quality);
}

void QualitySettingsManager::SetQualitySetting(const std::string& name)
{
    if (std::find(qualityLevels.begin(), qualityLevels.end(), name) == qualityLevels.end())
        return Log::Warning("quality setting not found in mapping: {}", name);
    if (name == _currentLevel)
        return Log::Info("Current quality already set to target: {}", name);
    _currentLevel = name;
    Log::Info("Quality Setting ({}): {}", SystemInfo::Current().deviceModel, name);
}

std::string QualitySettingsManager::GetDeviceInfo(bool showCurrentQuality, bool showGPUDetail) const
{
    const SystemInfo& device = SystemInfo::Current();
    std::string text =
        fmt::format("Device: {}\nMemory(KB): {}\nGPU: {}\n", device.deviceModel, device.memoryMb, device.graphicsName);
    if (showGPUDetail)
        text += fmt::format("Graphics: {} {}\n", device.graphicsVersion, EnumName(ShaderLevels(device.shaderLevel)));
    if (showCurrentQuality)
        text += fmt::format("Quality: {}\n", _currentLevel);
    return text;
}
