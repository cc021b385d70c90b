/*
 * Decides which quality rule fits an Android device. FindRule walks the records in their order and
 * asks each one through Fits, which compares a single property of the device according to the rule
 * type. A FALLBACK record fits every device; the quality then comes from
 * CalcFallbackQualitySettings, which the caller has to ask for itself.
 */
#include "frame/quality/DeviceQuality.h"

#include "engine/core/Types.h"

#include <boost/algorithm/string/erase.hpp>
#include <boost/algorithm/string/predicate.hpp>

REGISTER_TYPE(BaseQualitySettingsData)
REGISTER_TYPE(AndroidQualitySettingsRecords)
REGISTER_TYPE(AndroidQualitySettingsData)

namespace
{
// Spelled as at the start of the graphics name; Fits compares it with case.
std::string_view PrefixOf(AndroidGPUSeries series)
{
    switch (series)
    {
    case AndroidGPUSeries::Adreno:
        return "Adreno";
    case AndroidGPUSeries::MaliG:
        return "Mali-G";
    case AndroidGPUSeries::MaliT:
        return "Mali-T";
    default:
        return "PowerVR";
    }
}

// Collects each run of digits as one number: "Mali-G78 MP14" gives 78 and 14. Doubles keep a long
// run from overflowing an integer.
std::vector<double> NumbersIn(const std::string& text)
{
    std::vector<double> numbers;
    bool isInside = false;
    for (const char c : text)
    {
        const bool isDigit = c >= '0' && c <= '9';
        if (isDigit && !isInside)
            numbers.push_back(0);
        if (isDigit)
            numbers.back() = numbers.back() * 10 + (c - '0');
        isInside = isDigit;
    }
    return numbers;
}

/// The first greater number wins, wherever it stands; so does a number too many.
bool BeatsByNumber(const std::string& name, const std::string& reference)
{
    // "Adreno 640" beats "Adreno 630" as 640 > 630. Equal names don't beat each other, but
    // "Mali-G77 MC9" beats "Mali-G77" by its second number.
    const auto numbers = NumbersIn(name), toBeat = NumbersIn(reference);
    for (std::size_t i = 0; i < numbers.size(); ++i)
        if (i >= toBeat.size() || numbers[i] > toBeat[i])
            return true;
    return false;
}
}

DeviceHardware DeviceHardware::FromSystemInfo()
{
    return {SystemInfo::Current().processorMhz, SystemInfo::Current().memoryMb};
}

bool AndroidQualitySettingsRecords::Fits(const SystemInfo& device) const
{
    switch (RuleType)
    {
    case RuleTypes::DeviceOverride:
        return boost::icontains(device.deviceModel, AndroidModel);
    case RuleTypes::SystemMemory:
        // So a device that reports 4095 still fits a rule for 4096.
        return device.memoryMb + 1 >= SystemMemory; // many report one MB less than they have
    case RuleTypes::GPUDevice:
        // "Adreno (TM) 640" is compared as "Adreno 640", so rules are written without the mark.
        return boost::icontains(boost::ierase_all_copy(device.graphicsName, "(tm) "), GPUDevice);
    case RuleTypes::GPUVersion:
        return boost::icontains(device.graphicsVersion, GPUVersion);
    case RuleTypes::GPUShaderLevel:
        // Compares the numbers of the enum: a device with 45 fits a rule that asks for
        // OpenGLES_3_0, which is 35.
        return device.shaderLevel >= int(GPUShaderLevel);
    case RuleTypes::MinGPUDevice:
        // The prefix check comes first because numbers of different series can't be compared.
        return device.graphicsName.starts_with(PrefixOf(GPUSeries)) && BeatsByNumber(device.graphicsName, GPUVersion);
    case RuleTypes::FALLBACK:
        return true;
    }
    // Reached only by a value that is none of the enumerators; such a rule fits nothing.
    return false;
}

std::optional<std::size_t> AndroidQualitySettingsData::FindRule(const SystemInfo& device) const
{
    // Order matters: a rule behind a FALLBACK record is never reached.
    for (std::size_t i = 0; i < QualitySettingsRecords.size(); ++i)
        if (QualitySettingsRecords[i].Fits(device))
            return i;
    return std::nullopt;
}

// Weighs processor and memory into one score. With coefficients 0.01 and 0.02 and intercept -10,
// 2000 MHz and 4000 MB give 20 + 80 - 10 = 90; thresholds of 50 and 150 make that Medium. A score
// equal to a threshold is Medium too. All three scores are filled in before the first return.
AndroidQualitySettings AndroidQualitySettingsData::CalcFallbackQualitySettings(const DeviceHardware& hardware,
                                                                               double& cpuScore, double& memoryScore,
                                                                               double& finalScore) const
{
    cpuScore = fallbackCpuCoef * hardware.ProcessorFrequencyMhz;
    memoryScore = fallbackRamCoef * hardware.SystemMemoryMb;
    finalScore = cpuScore + memoryScore + fallbackIntercept;
    if (finalScore < fallbackLowThreshold)
        return AndroidQualitySettings::Low_Android;
    if (finalScore > fallbackHighThreshold)
        return AndroidQualitySettings::High_Android;
    return AndroidQualitySettings::Medium_Android;
}
