/*
 * Holds the iOS quality rules as data: each record names the model from which a quality applies.
 * The manager checks a model with IsValidModel before it calls FindRule.
 */
#pragma once

#include "frame/quality/BaseQualitySettingsData.h"

#include <vector>

// The names must match the engine's quality levels, and QualitySettingsSelector compares the
// numbers.
enum class iOSQualitySettings
{
    BELOW_MIN_SPEC = 0,
    Low_iOS = 10,
    Medium_iOS = 20,
    High_iOS = 30
};
DESCRIBE_ENUM(iOSQualitySettings, BELOW_MIN_SPEC, Low_iOS, Medium_iOS, High_iOS)

/// "This model and later ones get that quality."
struct iOSQualitySettingsRecords
{
    std::string iOSQualitySettingDescription = "Description";
    std::string iOSModel; // "iPhone10,1"
    iOSQualitySettings iOSQualitySetting = iOSQualitySettings::Medium_iOS;

    DESCRIBE(iOSQualitySettingsRecords, (), (iOSQualitySettingDescription, iOSModel, iOSQualitySetting))
};

class iOSQualitySettingsData : public BaseQualitySettingsData
{
public:
    // Searched from the front, so an old model placed first would hide the newer ones behind it.
    std::vector<iOSQualitySettingsRecords> QualitySettingsRecords;

    static bool IsValidModel(const std::string& model);
    std::optional<std::size_t> FindRule(const SystemInfo& device) const override;

    DESCRIBE(iOSQualitySettingsData, (BaseQualitySettingsData), (QualitySettingsRecords))
};
