/*
 * Keeps a login type as text, spelled as in loginTypeNames whatever the case it arrived in:
 * "email" becomes "Email", while a name not listed there stays as it came. Comparison ignores case
 * too.
 */
#include "backend/services/identity/LoginType.h"

#include "engine/core/JsonValues.h"

#include <boost/algorithm/string/predicate.hpp>

LoginTypeId::LoginTypeId(std::string text) : _text(std::move(text))
{
    for (const auto& [type, name] : loginTypeNames)
        if (boost::iequals(_text, name))
            _text = name;
}

bool LoginTypeId::operator==(const LoginTypeId& other) const
{
    return boost::iequals(_text, other._text);
}

void LoginTypeId::Read(const Json& json, JsonReader& reader)
{
    std::string text;
    ReadJson(json, text, reader);
    *this = LoginTypeId(std::move(text));
}

void LoginTypeId::Write(Json& json) const
{
    json = _text;
}
