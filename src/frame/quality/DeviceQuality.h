/*
 * Holds the Android quality rules as data that can be edited, together with the enums they are
 * written in. Each record names one kind of test and the value to test against, and the list is
 * searched from the front. The coefficients and thresholds beside the list serve only the fallback
 * calculation.
 */
#pragma once

#include "engine/platform/SystemInfo.h"

#include "frame/quality/BaseQualitySettingsData.h"
#include <cstdint>
#include <optional>
#include <vector>

// QualitySettingsManager looks the engine's quality level up by the enumerator's name, so a
// renamed enumerator needs a level of the same name. QualitySettingsSelector compares the numbers.
enum class AndroidQualitySettings
{
    BELOW_MIN_SPEC = 0,
    Low_Android = 10,
    Medium_Android = 20,
    High_Android = 30
};
DESCRIBE_ENUM(AndroidQualitySettings, BELOW_MIN_SPEC, Low_Android, Medium_Android, High_Android)

/// What a rule looks at.
enum class RuleTypes
{
    // The numbers don't rank the rules; their place in the list does.
    DeviceOverride = 100,
    SystemMemory = 110,
    GPUDevice = 120,
    GPUVersion = 130,
    GPUShaderLevel = 140,
    MinGPUDevice = 150,
    FALLBACK = 1000 // the score of processor and memory
};
DESCRIBE_ENUM(RuleTypes, DeviceOverride, SystemMemory, GPUDevice, GPUVersion, GPUShaderLevel, MinGPUDevice, FALLBACK)

enum class AndroidGPUSeries
{
    // A new series needs its own case in PrefixOf, or it is taken for PowerVR.
    Adreno = 100,
    MaliG = 200,
    MaliT = 300,
    PowerVR = 400
};
DESCRIBE_ENUM(AndroidGPUSeries, Adreno, MaliG, MaliT, PowerVR)

enum class ShaderLevels
{
    // The numbers must rise with capability, since Fits compares them by size with the level that
    // the device reports.
    Undefined = 0,
    ShaderModel_2_0 = 20,
    ShaderModel_2_5 = 25,
    ShaderModel_3_0 = 30,
    OpenGLES_3_0 = 35,
    ShaderModel_4_0 = 40,
    OpenGLES_3_1_Metal = 45,
    OpenGLES_4_1 = 46,
    ShaderModel_5_0 = 50
};
DESCRIBE_ENUM(ShaderLevels, Undefined, ShaderModel_2_0, ShaderModel_2_5, ShaderModel_3_0, OpenGLES_3_0, ShaderModel_4_0,
              OpenGLES_3_1_Metal, OpenGLES_4_1, ShaderModel_5_0)

struct DeviceHardware
{
    // The order of these two fields matters, as both are filled by position in braces.
    std::int32_t ProcessorFrequencyMhz = 0;
    std::int32_t SystemMemoryMb = 0;

    static DeviceHardware FromSystemInfo();
};

/// "Devices like this get that quality."
struct AndroidQualitySettingsRecords
{
    std::string AndroidQualitySettingDescription = "Description";
    // Selects which of the fields below is read; the others have no effect on the rule.
    RuleTypes RuleType = RuleTypes::DeviceOverride;
    // A part of the model name is enough, and case is ignored. An empty text would fit every
    // device.
    std::string AndroidModel;
    int SystemMemory = 512; // in MB
    // Read only by MinGPUDevice, together with GPUVersion.
    AndroidGPUSeries GPUSeries = AndroidGPUSeries::Adreno;
    // Written without "(TM)", which is removed from the device's name before the comparison.
    std::string GPUDevice;
    std::string GPUVersion; // of MinGPUDevice the name that must be beaten
    ShaderLevels GPUShaderLevel = ShaderLevels::Undefined;
    // Not used by a FALLBACK record, whose quality is calculated.
    AndroidQualitySettings AndroidQualitySetting = AndroidQualitySettings::Medium_Android;

    bool Fits(const SystemInfo& device) const;

    DESCRIBE(AndroidQualitySettingsRecords, (),
             (AndroidQualitySettingDescription, RuleType, AndroidModel, SystemMemory, GPUSeries, GPUDevice, GPUVersion,
              GPUShaderLevel, AndroidQualitySetting))
};

// The rules of one Android configuration and the weights of its fallback.
class AndroidQualitySettingsData : public BaseQualitySettingsData
{
public:
    // Special rules belong before general ones, and FALLBACK at the end.
    std::vector<AndroidQualitySettingsRecords> QualitySettingsRecords;
    double fallbackCpuCoef = 0, fallbackRamCoef = 0, fallbackIntercept = 0;
    // The low threshold is tested first; it should not lie above the high one, or no score could
    // be Medium.
    double fallbackLowThreshold = 0, fallbackHighThreshold = 0;

    std::optional<std::size_t> FindRule(const SystemInfo& device) const override;
    // The scores are handed out beside the result so that the caller can log them.
    AndroidQualitySettings CalcFallbackQualitySettings(const DeviceHardware& hardware, double& cpuScore,
                                                       double& memoryScore, double& finalScore) const;

    DESCRIBE(AndroidQualitySettingsData, (BaseQualitySettingsData),
             (QualitySettingsRecords, fallbackCpuCoef, fallbackRamCoef, fallbackIntercept, fallbackLowThreshold,
              fallbackHighThreshold))
};
