/*
 * Gives typed access to a compendium record, whose table is only declared here, so that including
 * this doesn't bring in the table's definition.
 */
#pragma once

#include "params/ParameterRecord.h"

namespace PryxParameters
{
namespace Tables
{
struct CompendiumInfo;
}

/// A merge chain in the compendium.
class CompendiumInfo : public ParameterRecord<Tables::CompendiumInfo>
{
public:
    using ParameterRecord::ParameterRecord;

    std::string Identifier() const;
    std::string LocalizedName() const;
    std::string NameLocalizationKey() const;
    std::string Category() const;
    std::string RootItem() const;
};
}
