/*
 * Words the errors and holds the checks that validators share. The specific helpers build on each
 * other: AddValueError calls AddPropertyError, which calls AddError, where the message is filed
 * under the current type. A failed check adds a message and does not throw, so later checks still
 * run.
 */
#include "params/validation/Validator.h"

#include "params/ParameterText.h"

#include <boost/core/demangle.hpp>

// Keeps what follows the last colon: "PryxParameters::PetInfo" becomes "PetInfo". Without a colon
// rfind gives npos, and npos + 1 wraps to 0, which keeps the whole name.
std::string Validator::ShortName(const std::type_info& type)
{
    const std::string name = boost::core::demangle(type.name());
    return name.substr(name.rfind(':') + 1);
}

// Turns an exception into an error of the current record, so the walk can go on. Errors added
// before the throw stay; what is not a std::exception passes through.
void Validator::Try(const char* failureText, const std::function<void()>& checks)
{
    try
    {
        checks();
    }
    catch (const std::exception& failure)
    {
        AddError(fmt::format("{}{}: {}", failureText, boost::core::demangle(typeid(failure).name()), failure.what()));
    }
}

void Validator::AddError(const std::string& error)
{
    _errors[_currentParameterType].push_back(
        fmt::format("<color=orange>({})</color><color=yellow><b>[{}]</b></color> has error: <color=red>{}</color>",
                    _currentParameterType, _currentParameterName, error));
}

void Validator::AddPropertyError(const std::string& propertyName, const std::string& error)
{
    AddError("property <b>[" + propertyName + "]</b> " + error);
}

void Validator::AddValueError(const std::string& propertyName, const std::string& value, const std::string& error)
{
    AddPropertyError(propertyName, "with value [" + value + "] " + error);
}

// Trims first, so a value of blanks alone counts as empty.
void Validator::AssertIsNotNullOrEmpty(const std::string& propertyName, const std::string& value)
{
    if (ParameterText::Trim(value).empty())
        AddPropertyError(propertyName, "is null or empty.");
}

// "gold:50" passes. "gold" fails on the number of pieces and stops there, as pieces[1] would not
// exist; "silver:0" gets two errors, one for each half.
void Validator::AssertGoldOrGemsCostString(const std::string& propertyName, const std::string& value)
{
    const auto pieces = ParameterText::Split(value, ':');
    if (pieces.size() != 2)
        return AddValueError(propertyName, value, "must be in the format gold:[amount] or gems:[amount].");
    if (pieces[0] != "gold" && pieces[0] != "gems")
        AddValueError(propertyName, value, "must be either gold or gems.");
    // An unreadable amount becomes 0 and so fails like a zero or negative one.
    if (ParameterText::ToInt(pieces[1]).value_or(0) <= 0)
        AddValueError(propertyName, value, "needs a valid positive numeric value.");
}

void Validator::AssertThreePartTimeSpanString(const std::string& propertyName, const std::string& value)
{
    const auto pieces = ParameterText::Split(value, ':');
    if (pieces.size() != 3)
        return AddValueError(propertyName, value, "must be in the format [D]:[H]:[M].");
    // Unreadable pieces become -1 and fail, while 0 passes. Each bad piece adds its own message,
    // so "1:x:-2" gets two.
    for (const std::string_view piece : pieces)
        if (ParameterText::ToInt(piece).value_or(-1) < 0)
            AddValueError(propertyName, value, "must have all components be positive integers.");
}
