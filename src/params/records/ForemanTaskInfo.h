/*
 * Gives typed access to a repair task, with its table only declared here; the fields are reached
 * in the .cpp.
 */
#pragma once

#include "params/ParameterRecord.h"

namespace PryxParameters
{
namespace Tables
{
struct ForemanTaskInfo;
}

/// A building that the builder repairs.
class ForemanTaskInfo : public ParameterRecord<Tables::ForemanTaskInfo>
{
public:
    using ParameterRecord::ParameterRecord;

    std::string Identifier() const;
    int OffsetX() const;
    int OffsetZ() const;
    int Group() const;
    std::string GrandOpeningVisualsParent() const;
};
}
