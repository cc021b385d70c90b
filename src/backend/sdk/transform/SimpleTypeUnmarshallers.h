#pragma once

#include "backend/sdk/runtime/MorvoWebServiceResponse.h"
#include "backend/sdk/transform/JsonUnmarshallerContext.h"
#include "backend/sdk/transform/XmlUnmarshallerContext.h"
#include "backend/sdk/util/Time.h"
#include "backend/sdk/util/text/Text.h"

namespace Morvo
{
// An unmarshaller is a type with a static Unmarshall(context). In JSON it reads the next value; in XML, the element or
// attribute at which the context stands.

/// Moves on to the value and gives it as text; none for a null.
std::optional<std::string> ReadValueText(JsonUnmarshallerContext& context);
std::optional<std::string> ReadValueText(XmlUnmarshallerContext& context);

/// Seconds since 1970, or a date. Throws MorvoDateTimeUnmarshallingException.
Instant ParseDateTimeToken(const std::string& text);

/// Gives none for a null. Throws FormatException for a text that is no T, or a number that doesn't fit.
template<class T>
struct NullableUnmarshaller
{
    static std::optional<T> Unmarshall(auto& context)
    {
        const auto text = ReadValueText(context);
        return text ? std::optional(Convert(*text)) : std::nullopt;
    }

private:
    static T Convert(const std::string& text)
    {
        std::optional<T> value;
        if constexpr (std::is_same_v<T, std::string>)
            value = text;
        else if constexpr (std::is_same_v<T, Instant>)
            value = ParseDateTimeToken(text);
        else if constexpr (std::is_same_v<T, bool>)
            value = TryParseBool(text);
        else
            value = TryParseNumber<T>(text);
        if (!value)
            throw FormatException("The value isn't of the kind or size that is expected here");
        return *std::move(value);
    }
};

/// Gives zero for a null, or the earliest moment.
template<class T>
struct SimpleTypeUnmarshaller
{
    static T Unmarshall(auto& context)
    {
        if constexpr (std::is_same_v<T, Instant>)
            return NullableUnmarshaller<T>::Unmarshall(context).value_or(earliestInstant);
        else
            return NullableUnmarshaller<T>::Unmarshall(context).value_or(T());
    }
};

using BoolUnmarshaller = SimpleTypeUnmarshaller<bool>;
using ByteUnmarshaller = SimpleTypeUnmarshaller<std::uint8_t>;
using IntUnmarshaller = SimpleTypeUnmarshaller<std::int32_t>;
using LongUnmarshaller = SimpleTypeUnmarshaller<std::int64_t>;
using FloatUnmarshaller = SimpleTypeUnmarshaller<float>;
using DoubleUnmarshaller = SimpleTypeUnmarshaller<double>;
using DecimalUnmarshaller = SimpleTypeUnmarshaller<long double>;
using DateTimeUnmarshaller = SimpleTypeUnmarshaller<Instant>;
using StringUnmarshaller = NullableUnmarshaller<std::string>;
using NullableIntUnmarshaller = NullableUnmarshaller<std::int32_t>;
using NullableDateTimeUnmarshaller = NullableUnmarshaller<Instant>;

struct DateTimeEpochLongMillisecondsUnmarshaller
{
    static Instant Unmarshall(auto& context)
    {
        const std::int64_t milliseconds = LongUnmarshaller::Unmarshall(context);
        return ConvertFromUnixEpochSeconds(double(milliseconds / 1000)) +
               std::chrono::milliseconds(milliseconds % 1000);
    }
};

/// From Base64; none for a null.
struct MemoryStreamUnmarshaller
{
    static std::shared_ptr<MemoryStream> Unmarshall(auto& context)
    {
        const auto text = ReadValueText(context);
        return text ? GenerateMemoryStreamFromString(FromBase64(*text)) : nullptr;
    }
};

/// Reads the rest of what is open, and looks for "ResponseMetadata/RequestId" in it.
struct ResponseMetadataUnmarshaller
{
    static ResponseMetadata Unmarshall(auto& context)
    {
        ResponseMetadata metadata;
        for (const int depth = context.CurrentDepth(); context.ReadAtDepth(depth);)
            if (!context.IsEndElement() && context.TestExpression("ResponseMetadata/RequestId"))
                metadata.requestId = ReadValueText(context).value_or("");
        return metadata;
    }
};
}
