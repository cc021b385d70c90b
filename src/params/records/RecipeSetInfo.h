#pragma once

#include "params/ParameterRecord.h"

namespace PryxParameters
{
namespace Tables
{
struct RecipeSetInfo;
}

/// Recipes that belong together, such as those of one appliance.
class RecipeSetInfo : public ParameterRecord<Tables::RecipeSetInfo>
{
public:
    using ParameterRecord::ParameterRecord;

    std::string Identifier() const;
    std::string LocalizedName() const;
    std::string NameLocalizationKey() const;
    bool IsSignatureDishSet() const;
    bool AutoUnlocked() const;
};
}
