#pragma once

#include "engine/content/DataAsset.h"

#include <optional>

struct SystemInfo;

/// Which device of a platform gets which quality. The first rule that fits decides.
class BaseQualitySettingsData : public DataAsset
{
public:
    /// The index of the deciding rule.
    virtual std::optional<std::size_t> FindRule(const SystemInfo& device) const = 0;

    DESCRIBE(BaseQualitySettingsData, (DataAsset), ())
};
