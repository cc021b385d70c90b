/*
 * Turns the rules for the platform into one of the engine's quality levels. On creation it indexes
 * the levels by name, then asks the iOS or the Android data for the first fitting rule. The name
 * of that rule's quality enumerator is the key to the level, and its number is kept for
 * QualitySettingsSelector. Where data is missing or the model is unknown, the engine's level stays
 * as it was.
 */
#include "frame/quality/QualitySettingsManager.h"

#include "engine/core/EnumName.h"
#include "engine/core/Log.h"
#include "engine/core/Types.h"
#include "engine/platform/FramePace.h"
#include "engine/view/QualityLevels.h"

REGISTER_TYPE(QualitySettingsManager)

void QualitySettingsManager::OnCreated()
{
    Main = this;
    if (ForceMaxFrameRate)
    {
        FramePace::targetFrameRate = MaxFrameRate;
        Log::Info("Forcing Frame Rate to {0} fps", MaxFrameRate);
    }
    // Must be filled before ChooseFor, which finds levels only through this map. Of two levels
    // with one name the first is kept.
    for (std::size_t i = 0; i < QualityLevels::All().size(); ++i)
        qualityStringMapping.emplace(QualityLevels::All()[i].name, i);
    // Logged before the choice, so the quality in this text is the one the engine started with.
    Log::Info("{}", GetDeviceInfo(true, true));
    ChooseFor(SystemInfo::Current());
}

void QualitySettingsManager::ChooseFor(const SystemInfo& device)
{
    // Every platform other than iOS takes the Android rules.
    device.platform == RuntimePlatform::iOS ? ChooseForiOS(device) : ChooseForAndroid(device);
}

void QualitySettingsManager::ChooseForiOS(const SystemInfo& device)
{
    if (!iOSQualitySettings)
        return Log::Error("Missing iOS Quality Settings in {}", Name());
    // Stops before any index or level is changed.
    if (!iOSQualitySettingsData::IsValidModel(device.deviceModel))
        return Log::Warning("{} is not a valid model for iOS", device.deviceModel);
    const auto& records = iOSQualitySettings->QualitySettingsRecords;
    const auto rule = iOSQualitySettings->FindRule(device);
    CurrentQualityIndex = rule ? int(*rule) : int(records.size()) - 1;
    // The name is a key like any other: without a level called so, SetQualitySetting only warns.
    if (!rule)
        return SetQualitySetting("BELOW_MIN_SPEC");
    CurrentPlatformQualityIndex = int(records[*rule].iOSQualitySetting);
    // The number goes to the selector and the name to the engine: High_iOS is kept as 30 and
    // looked up as "High_iOS".
    SetQualitySetting(EnumName(records[*rule].iOSQualitySetting));
}

void QualitySettingsManager::ChooseForAndroid(const SystemInfo& device)
{
    if (!androidQualitySettings)
        return Log::Error("Missing Android Quality Settings in {}", Name());
    const auto rule = androidQualitySettings->FindRule(device);
    if (!rule)
        return SetQualitySetting("BELOW_MIN_SPEC");
    const AndroidQualitySettingsRecords& record = androidQualitySettings->QualitySettingsRecords[*rule];
    // Here the record only says that the score decides; its own quality is ignored and both
    // indices keep their values.
    if (record.RuleType == RuleTypes::FALLBACK)
    {
        double cpu = 0, memory = 0, total = 0;
        // The hardware comes from the device passed in and not from FromSystemInfo, so ChooseFor
        // works for a device other than the current one.
        const std::string quality = EnumName(androidQualitySettings->CalcFallbackQualitySettings(
            {device.processorMhz, device.memoryMb}, cpu, memory, total));
        Log::Info("Calculated fallback device quality settings: {}, scores ({}/{}/{})", quality, cpu, memory, total);
        return SetQualitySetting(quality);
    }
    CurrentQualityIndex = int(*rule);
    CurrentPlatformQualityIndex = int(record.AndroidQualitySetting);
    const std::string quality = EnumName(record.AndroidQualitySetting);
    Log::Info("Found rule match for device quality: {}: {}", EnumName(record.RuleType), quality);
    SetQualitySetting(quality);
}

const std::string& QualitySettingsManager::CurrentLevel() const
{
    return QualityLevels::CurrentName();
}

// Switches the engine to the level of that name. It can be called by itself, and leaves both
// indices alone.
void QualitySettingsManager::SetQualitySetting(const std::string& name)
{
    const auto level = qualityStringMapping.find(name);
    // An unknown name changes nothing.
    if (level == qualityStringMapping.end())
        return Log::Warning("quality setting not found in mapping: {}", name);
    // Avoids applying the level again when it is already active.
    if (name == CurrentLevel())
        return Log::Info("Current quality already set to target: {}", name);
    QualityLevels::SetCurrent(level->second);
    Log::Info("Quality Setting ({}): {}", SystemInfo::Current().deviceModel, name);
}

std::string QualitySettingsManager::GetDeviceInfo(bool showCurrentQuality, bool showGPUDetail) const
{
    const SystemInfo& device = SystemInfo::Current();
    std::string text =
        fmt::format("Device: {}\nMemory (MB): {}\nGPU: {}\n", device.deviceModel, device.memoryMb, device.graphicsName);
    // The reported number is cast to the enum to be printed by name.
    if (showGPUDetail)
        text += fmt::format("Graphics: {} {}\n", device.graphicsVersion, EnumName(ShaderLevels(device.shaderLevel)));
    if (showCurrentQuality)
        text += fmt::format("Quality: {}\n", CurrentLevel());
    return text;
}
