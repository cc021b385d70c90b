/*
 * Runs the validators in their order and merges the messages of those that fail into one map by
 * type.
 */
#include "params/validation/ParameterManagerValidator.h"

#include <boost/core/demangle.hpp>

namespace
{
// IParameterValidator has virtual methods, so typeid on the reference names the concrete
// validator.
ValidationErrors FailedSilently(const IParameterValidator& validator)
{
    const std::string name = boost::core::demangle(typeid(validator).name());
    return {{name, {"Failed validation with no error message in validator " + name}}};
}
}

bool ParameterManagerValidator::IsValidParameterManager(const IParameterManager& parameterManager,
                                                        ValidationErrors& errors) const
{
    // Drops whatever the caller's map held before.
    errors.clear();
    bool isValid = true;
    for (const auto& validator : parameterValidators)
    {
        std::optional<ValidationErrors> found;
        // A validator that answers true has its messages, if it set some, ignored.
        if (validator->AreValidParameters(parameterManager, found))
            continue;
        isValid = false;
        if (!found)
            found = FailedSilently(*validator);
        // Appends, so two validators reporting on the same type both keep their messages.
        for (const auto& [type, messages] : *found)
            errors[type].insert(errors[type].end(), messages.begin(), messages.end());
    }
    return isValid;
}
