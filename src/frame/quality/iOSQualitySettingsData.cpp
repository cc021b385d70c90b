/*
 * Finds the rule for an Apple device from its model name, which is split into a family and two
 * numbers.
 */
#include "frame/quality/iOSQualitySettingsData.h"

#include "engine/core/Types.h"
#include "engine/platform/SystemInfo.h"

#include <regex>

REGISTER_TYPE(iOSQualitySettingsRecords)
REGISTER_TYPE(iOSQualitySettingsData)

namespace
{
/// Major and minor; -1 where the model has none.
std::pair<int, int> ModelNumbers(const std::string& model)
{
    std::smatch numbers;
    // "iPhone10,1" gives 10 and 1. At most two digits are taken for each, so stoi can't overflow.
    if (!std::regex_search(model, numbers, std::regex(R"((\d\d|\d),(\d\d|\d))")))
        return {-1, -1};
    return {std::stoi(numbers[1]), std::stoi(numbers[2])};
}
}

bool iOSQualitySettingsData::IsValidModel(const std::string& model)
{
    // Needs a family and both numbers; other families, such as iPod, are refused.
    return std::regex_search(model, std::regex(R"(iP(hone|ad)(\d\d|\d),(\d\d|\d))"));
}

std::optional<std::size_t> iOSQualitySettingsData::FindRule(const SystemInfo& device) const
{
    std::smatch family;
    if (!std::regex_search(device.deviceModel, family, std::regex("iP(hone|ad)")))
        return std::nullopt;
    const auto [major, minor] = ModelNumbers(device.deviceModel);
    // The first fit wins, so newer models must stand first. With "iPhone12,1" before "iPhone10,1",
    // an "iPhone11,2" fails the first, as 12 > 11, and gets index 1.
    for (std::size_t i = 0; i < QualitySettingsRecords.size(); ++i)
    {
        const std::string& model = QualitySettingsRecords[i].iOSModel;
        const auto [fromMajor, fromMinor] = ModelNumbers(model);
        if (model.find(family.str()) != model.npos && fromMajor <= major && fromMinor <= minor)
            return i;
    }
    return std::nullopt;
}
