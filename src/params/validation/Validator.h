/*
 * Gives validators a common way to check a table. A static entry point builds a Validator for the
 * record type, runs the caller's checks on the records and returns the errors collected. The
 * checks get the Validator itself and report through its Add and Assert methods, which rely on the
 * current type and name being set. HandOver then turns the results into the answer that
 * IParameterValidator wants.
 */
#pragma once

#include "params/IParameterManager.h"
#include "params/validation/IParameterValidator.h"

#include <fmt/format.h>
#include <functional>

// The outcome of one walk, holding its own copy of the errors, as the Validator is gone by then.
struct ValidationResults
{
    ValidationErrors Errors;

    bool HasErrors() const { return !Errors.empty(); }
    /// As a validator answers: true when there is nothing to tell.
    bool HandOver(std::optional<ValidationErrors>& errors) const
    {
        // Set even when there are no errors, so a false answer always comes with its messages.
        errors = Errors;
        return !HasErrors();
    }
};

/// Walks a table and words what is wrong with its records. Designers search logs for these words: leave them as they
/// are.
class Validator
{
public:
    // The checks for one record; they receive the Validator to report to.
    template<class T>
    using TestAction = std::function<void(Validator&, const T&)>;

    // Checks the records one by one. An exception in testAction costs only the rest of that
    // record's checks. nameFunc runs outside Try, so what it throws ends the whole walk.
    template<class T>
    static ValidationResults ValidateInfos(const IParameterManager& parameterManager,
                                           const std::function<std::string(const T&)>& nameFunc,
                                           const TestAction<T>& testAction)
    {
        Validator validator(parameterManager, ShortName(typeid(T)));
        for (const T& record : parameterManager.GetParameters<T>())
        {
            // Must come before the checks, because AddError prints this name.
            validator._currentParameterName = nameFunc(record);
            validator.Try("Issue with validation code with exception: ", [&] { testAction(validator, record); });
        }
        return {validator._errors};
    }

    // For a type with a single settings record. If there is none, no checks run and the result has
    // no errors.
    template<class T>
    static ValidationResults ValidateKeyValue(const IParameterManager& parameterManager,
                                              const TestAction<T>& testAction)
    {
        Validator validator(parameterManager, ShortName(typeid(T)));
        if (const auto settings = parameterManager.GetKeyValueParameter<T>())
            validator.Try("Issue with validation with exception ", [&] { testAction(validator, *settings); });
        return {validator._errors};
    }

    void AddError(const std::string& error);
    void AddPropertyError(const std::string& propertyName, const std::string& error);
    /// "with value [value] error".
    void AddValueError(const std::string& propertyName, const std::string& value, const std::string& error);

    // Looks the identifier up among the records of T, which may be another type than the one being
    // checked; the error is still filed under the current type.
    template<class T>
    void AssertParameterExists(const std::string& propertyName, const std::string& identifier)
    {
        if (!_parameterManager.GetParameter<T>(identifier))
            AddPropertyError(propertyName,
                             fmt::format("references non existing <b>({})[{}]</b>.", ShortName(typeid(T)), identifier));
    }
    // An equal value passes. type_identity_t leaves the deduction to value alone, so a float can
    // be compared with a plain 0.
    template<class Number>
    void AssertGreaterOrEqualTo(const std::string& propertyName, Number value, std::type_identity_t<Number> greaterThan)
    {
        // Written as a negated >= so that NaN, for which every comparison is false, is reported
        // too.
        if (!(value >= greaterThan))
            AddValueError(propertyName, fmt::format("{}", value), fmt::format("must be greater [{}].", greaterThan));
    }
    void AssertIsNotNullOrEmpty(const std::string& propertyName, const std::string& value);
    void AssertGoldOrGemsCostString(const std::string& propertyName, const std::string& value);
    void AssertThreePartTimeSpanString(const std::string& propertyName, const std::string& value);

private:
    // Private, so that the static functions are the way in and the type name is set from the
    // start.
    Validator(const IParameterManager& parameterManager, std::string type)
        : _parameterManager(parameterManager), _currentParameterType(std::move(type))
    {
    }

    static std::string ShortName(const std::type_info& type);
    void Try(const char* failureText, const std::function<void()>& checks);

    // Not owned; it has to outlive the walk.
    const IParameterManager& _parameterManager;
    // Grows over all records of the walk; AddError creates the type's entry on the first error.
    ValidationErrors _errors;
    std::string _currentParameterType;
    std::string _currentParameterName; // none of a settings record
};
