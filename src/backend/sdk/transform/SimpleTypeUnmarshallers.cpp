#include "backend/sdk/transform/SimpleTypeUnmarshallers.h"

#include "backend/sdk/runtime/Failures.h"

namespace Morvo
{
std::optional<std::string> ReadValueText(JsonUnmarshallerContext& context)
{
    context.Read();
    return context.ReadText();
}

std::optional<std::string> ReadValueText(XmlUnmarshallerContext& context)
{
    return context.ReadText();
}

Instant ParseDateTimeToken(const std::string& text)
{
    try
    {
        if (const auto seconds = TryParseNumber<double>(text))
            return ConvertFromUnixEpochSeconds(*seconds);
        if (const auto time = TryParseInstant(text))
            return *time;
        throw FormatException("The value is no date");
    }
    catch (const Failure&)
    {
        throw MorvoDateTimeUnmarshallingException({}, text, std::current_exception());
    }
}
}
