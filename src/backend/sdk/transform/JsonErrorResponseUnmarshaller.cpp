#include "backend/sdk/transform/JsonErrorResponseUnmarshaller.h"

#include "backend/sdk/runtime/WireHeaders.h"
#include "backend/sdk/transform/XmlUnmarshallerContext.h"
#include "backend/sdk/util/log/LoggableBody.h"
#include "backend/sdk/util/text/Text.h"

namespace Morvo
{
namespace
{
constexpr char saysNothing[] = "The service returned an error. See inner exception for details.";

/// What came before a mistake counts.
bool ReadQuietly(UnmarshallerContext& context)
{
    try
    {
        return context.Read();
    }
    catch (const InvalidDataException&)
    {
        return false;
    }
}

ErrorType ErrorTypeNamed(std::string_view name)
{
    return EqualsIgnoringCase(name, "Sender")     ? ErrorType::Sender
           : EqualsIgnoringCase(name, "Receiver") ? ErrorType::Receiver
                                                  : ErrorType::Unknown;
}

ErrorResponse ReadXmlError(std::string body)
{
    XmlUnmarshallerContext context(GenerateMemoryStreamFromString(std::move(body)), false, nullptr);
    ErrorResponse error;
    error.type = ErrorType::Unknown;
    while (ReadQuietly(context))
        if (!context.IsStartElement())
            continue;
        else if (context.TestExpression("Error/Type"))
            error.type = ErrorTypeNamed(*context.ReadText());
        else if (context.TestExpression("Error/Code"))
            error.code = *context.ReadText();
        else if (context.TestExpression("Error/Message"))
            error.message = context.ReadText();
        else if (context.TestExpression("RequestId"))
            error.requestId = *context.ReadText();
    if (error.message.value_or("").empty())
        error.message = error.code.empty()
                            ? saysNothing
                            : "The service returned an error with Error Code " + error.code + " and HTTP Body: ";
    return error;
}

struct ErrorWords
{
    std::string type;
    std::string message;
    std::string code;
};

/// Wherever they stand. One that holds an object or array is passed over: the status must still reach the caller.
ErrorWords FindErrorWords(JsonUnmarshallerContext& context)
{
    ErrorWords words;
    while (ReadQuietly(context))
    {
        std::string* word = context.TestExpression("__type")    ? &words.type
                            : context.TestExpression("message") ? &words.message
                            : context.TestExpression("code")    ? &words.code
                                                                : nullptr;
        if (word && ReadQuietly(context) && context.HasText())
            *word = context.ReadText().value_or("");
    }
    return words;
}

std::string DescribeRefusal(const std::string& code, const std::string& body)
{
    if (code.empty())
        return body.empty() ? saysNothing : "The service returned an error with HTTP Body: " + LoggableBody(body);
    return "The service returned an error with Error Code " + code +
           (body.empty() ? "." : " and HTTP Body: " + LoggableBody(body));
}
}

ErrorResponse JsonErrorResponseUnmarshaller::Unmarshall(JsonUnmarshallerContext& context)
{
    if (context.Peek() == '<')
        return ReadXmlError(context.ResponseBody());

    const ErrorWords words = FindErrorWords(context);
    ErrorResponse error;
    error.type = ErrorType::Unknown;
    error.requestId = context.Header(WireHeaders::requestId);

    error.code = words.type;
    if (error.code.empty())
        error.code = Split(context.Header(WireHeaders::errorType), ':').front();
    if (error.code.empty())
        error.code = words.code;
    error.code.erase(0, error.code.rfind('#') + 1);

    error.message = context.Header(WireHeaders::errorMessage);
    if (error.message->empty())
        error.message = words.message.empty() ? DescribeRefusal(error.code, context.ResponseBody()) : words.message;
    return error;
}
}
