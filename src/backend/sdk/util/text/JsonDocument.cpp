#include "backend/sdk/util/text/JsonDocument.h"

#include "backend/sdk/util/Failure.h"

#include <fmt/format.h>

namespace Morvo
{
namespace
{
/// Goes through a text without building anything.
struct NestingCheck : nlohmann::detail::json_sax_acceptor<JsonDocument>
{
    static constexpr int deepest = 64;
    int depth = 0;

    bool start_object(std::size_t) { return ++depth <= deepest; }
    bool start_array(std::size_t) { return ++depth <= deepest; }
    bool end_object() { return --depth >= 0; }
    bool end_array() { return --depth >= 0; }
};
}

JsonDocument ParseJsonDocument(std::string_view text)
{
    constexpr std::size_t largest = 16 << 20;
    if (NestingCheck check; text.size() > largest || !JsonDocument::sax_parse(text, &check))
        throw FormatException("The text is no JSON document, or too large or too deep a one.");
    return JsonDocument::parse(text);
}

JsonDocument ParseJsonObject(std::string_view text)
{
    JsonDocument document = ParseJsonDocument(text);
    if (!document.is_object())
        throw FormatException("The JSON document is no object.");
    return document;
}

std::string TextMember(const JsonDocument& object, const char* name)
{
    const auto member = object.find(name);
    if (member == object.end() || member->is_null())
        return {};
    if (!member->is_string())
        throw FormatException(fmt::format("The member {} is no text.", name));
    return member->get<std::string>();
}

Instant InstantMember(const JsonDocument& object, const char* name)
{
    const std::string text = TextMember(object, name);
    if (const auto time = text.empty() ? earliestInstant : TryParseInstant(text))
        return *time;
    throw FormatException(fmt::format("The member {} is no date.", name));
}
}
