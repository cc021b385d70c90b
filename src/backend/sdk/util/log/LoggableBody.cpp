#include "backend/sdk/util/log/LoggableBody.h"

#include "backend/sdk/util/text/Text.h"

#include <algorithm>

// A body may be cut off or no document at all, so it is searched as text. What is cut off is secret up to the end.
namespace Morvo
{
namespace
{
constexpr std::size_t longestShown = 64 << 10;

/// Where a value stands in the text that follows its name. An end of npos is that of the text.
struct SecretValue
{
    std::size_t begin;
    std::size_t end;
};

bool IsPartOfName(char c)
{
    return (c >= 'a' && c <= 'z') || (c >= 'A' && c <= 'Z') || (c >= '0' && c <= '9') || c == '_' || c == '-';
}

bool IsSecretName(std::string_view name)
{
    static constexpr std::string_view ends[] = {"token",     "credential", "password", "secret",   "accesskey",
                                                "secretkey", "plaintext",  "loginid",  "assertion"};
    return std::any_of(std::begin(ends), std::end(ends), [&](auto end) { return EndsWithIgnoringCase(name, end); });
}

/// Moves past `wanted` and the white space before it, when that is what comes.
bool SkipPast(std::string_view text, std::size_t& at, std::string_view wanted)
{
    const std::size_t next = text.find_first_not_of(" \t\r\n", at);
    if (next == text.npos || !text.substr(next).starts_with(wanted))
        return false;
    at = next + wanted.size();
    return true;
}

/// `":"value"`. In JSON that is itself within a JSON text, each quote has backslashes before it.
std::optional<SecretValue> JsonValueIn(std::string_view text)
{
    const std::size_t escapes = text.find_first_not_of('\\');
    if (escapes == text.npos || text[escapes] != '"')
        return {};
    const std::string_view quote = text.substr(0, escapes + 1);
    std::size_t begin = quote.size();
    if (!SkipPast(text, begin, ":") || !SkipPast(text, begin, quote))
        return {};
    for (std::size_t end = begin; (end = text.find('"', end)) != text.npos; ++end)
    {
        // A backslash of the value's own is twice as long as a quote, and an escaped quote has half of one more.
        const std::size_t backslashes = end - 1 - text.find_last_not_of('\\', end - 1);
        if (backslashes % (2 * quote.size()) == escapes)
            return SecretValue{begin, end - escapes};
    }
    return SecretValue{begin, text.npos};
}

/// `="value"` of an attribute, or `=value&` of a form.
std::optional<SecretValue> AssignedValueIn(std::string_view text)
{
    std::size_t begin = 0;
    if (!SkipPast(text, begin, "="))
        return {};
    for (const std::string_view quote : {"\"", "'"})
        if (SkipPast(text, begin, quote))
            return SecretValue{begin, text.find(quote, begin)};
    return SecretValue{begin, text.find_first_of("&\r\n", begin)};
}

/// All of an element, from behind the name in its start tag up to its end tag.
std::optional<SecretValue> ElementValueIn(std::string_view text, std::string_view tagName)
{
    const std::size_t tagEnd = text.find('>');
    if (tagEnd == text.npos || (tagEnd > 0 && text[tagEnd - 1] == '/'))
        return {};
    return SecretValue{tagEnd + 1, text.find("</" + std::string(tagName), tagEnd)};
}

std::optional<SecretValue> ValueOfName(std::string_view body, std::size_t nameBegin, std::size_t nameEnd)
{
    const std::string_view rest = body.substr(nameEnd);
    std::size_t tag = nameBegin;
    while (tag > 0 && (IsPartOfName(body[tag - 1]) || body[tag - 1] == ':')) // the prefix of a namespace
        --tag;
    if (tag > 0 && body[tag - 1] == '<')
        return ElementValueIn(rest, body.substr(tag, nameEnd - tag));
    const auto json = JsonValueIn(rest);
    return json ? json : AssignedValueIn(rest);
}
}

std::string LoggableBody(std::string_view body)
{
    body = body.substr(0, longestShown);
    std::string shown;
    std::size_t copied = 0;
    for (std::size_t begin = 0, end = 0; begin < body.size(); begin = std::max(end + 1, copied))
    {
        end = std::size_t(std::find_if_not(body.begin() + begin, body.end(), IsPartOfName) - body.begin());
        const auto value = IsSecretName(body.substr(begin, end - begin)) ? ValueOfName(body, begin, end) : std::nullopt;
        if (!value)
            continue;
        shown.append(body.substr(copied, end + value->begin - copied)).append("***");
        copied = value->end == body.npos ? body.size() : end + value->end;
    }
    return shown.append(body.substr(copied));
}
}
