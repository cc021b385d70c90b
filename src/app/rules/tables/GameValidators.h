/*
 * Declares the validators of the game's tables, which share one interface and hold no state: the
 * tables come in with the call, and mistakes go out through errors. ParameterManagerValidator puts
 * one of each into its list.
 */
#pragma once

#include "params/validation/Validator.h"

/// One for each of the game's tables.
namespace Parameters::GameSpecificValidation
{
using Errors = std::optional<ValidationErrors>;

struct CompendiumInfoValidator : IParameterValidator
{
    bool AreValidParameters(const IParameterManager& tables, Errors& errors) const override;
};

struct CurrencyManagerValidator : IParameterValidator
{
    bool AreValidParameters(const IParameterManager& tables, Errors& errors) const override;
};

struct ForemanTaskInfoValidator : IParameterValidator
{
    bool AreValidParameters(const IParameterManager& tables, Errors& errors) const override;
};

struct GachaBannerInfoValidator : IParameterValidator
{
    bool AreValidParameters(const IParameterManager& tables, Errors& errors) const override;
};

struct GachaBucketInfoValidator : IParameterValidator
{
    bool AreValidParameters(const IParameterManager& tables, Errors& errors) const override;
};

struct RateOurAppInfoValidator : IParameterValidator
{
    bool AreValidParameters(const IParameterManager& tables, Errors& errors) const override;
};

// Also goes through the item prefabs, whose components name recipe sets.
struct RecipeInfoValidator : IParameterValidator
{
    bool AreValidParameters(const IParameterManager& tables, Errors& errors) const override;
};

// Looks for sets that no recipe uses. The opposite, a recipe with an unknown set, is found by
// RecipeInfoValidator.
struct RecipeSetInfoValidator : IParameterValidator
{
    bool AreValidParameters(const IParameterManager& tables, Errors& errors) const override;
};
}
