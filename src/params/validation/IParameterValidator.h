#pragma once

#include "engine/core/OrderedMap.h"

#include <optional>
#include <string>
#include <vector>

class IParameterManager;

/// Messages by the name of the type that they are about, in the order in which they were found.
using ValidationErrors = OrderedMap<std::string, std::vector<std::string>>;

/// Looks for designers' mistakes in one table.
class IParameterValidator
{
public:
    virtual ~IParameterValidator() = default;

    virtual bool AreValidParameters(const IParameterManager& parameterManager,
                                    std::optional<ValidationErrors>& errors) const = 0;
};
