#pragma once

#include "params/validation/IParameterValidator.h"

#include <memory>

/// Runs validators and gathers what they find.
class ParameterManagerValidator
{
public:
    using Validators = std::vector<std::unique_ptr<IParameterValidator>>;

    explicit ParameterManagerValidator(Validators validators) : parameterValidators(std::move(validators)) {}

    /// The game lists its own, in app/rules/tables.
    static Validators SearchProjectAndConstructAllParameterValidators();

    bool IsValidParameterManager(const IParameterManager& parameterManager, ValidationErrors& errors) const;

private:
    Validators parameterValidators;
};
