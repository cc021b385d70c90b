#include "backend/sdk/runtime/Failures.h"

#include "backend/sdk/runtime/MorvoConfigs.h"
#include "backend/sdk/util/Text.h"

#include <algorithm>
#include <fmt/format.h>

namespace Morvo
{
namespace
{
std::string BuildGenericErrorMessage(const std::string& errorCode, int statusCode)
{
    return fmt::format(
        "Error making request with Error Code {0} and Http Status Code {1}. No further error information "
        "was returned by the service.",
        errorCode, HttpStatusName(statusCode));
}

std::string DescribeUnreadable(const UnreadableAnswer& answer)
{
    std::vector<std::string> facts;
    if (!answer.requestId.empty())
        facts.push_back("Request ID: " + answer.requestId);
    if (!answer.responseBody.empty())
        facts.push_back("Response Body: " + LoggableBody(answer.responseBody));
    if (!answer.lastKnownLocation.empty())
        facts.push_back("Last Parsed Path: " + LoggableBody(answer.lastKnownLocation));
    facts.push_back(fmt::format("HTTP Status Code: {} {}", answer.statusCode, HttpStatusName(answer.statusCode)));
    return fmt::format("Error unmarshalling response back from Morvo. {}{}{}", answer.message,
                       answer.message.empty() ? "" : " ", Join(facts));
}

bool IsSecret(std::string_view name)
{
    static constexpr std::string_view ends[] = {"token",     "credential", "password",  "secret",
                                                "accesskey", "secretkey",  "plaintext", "loginid"};
    return std::any_of(std::begin(ends), std::end(ends), [&](auto end) { return EndsWithIgnoringCase(name, end); });
}
}

MorvoServiceException::MorvoServiceException(const ErrorResponse& error)
    : Failure(error.message.value_or(BuildGenericErrorMessage(error.code, error.statusCode)), error.innerException),
      errorType(error.type), errorCode(error.code), requestId(error.requestId), statusCode(error.statusCode)
{
}

MorvoServiceException::MorvoServiceException(const std::string& message, std::exception_ptr inner, int statusCode)
    : Failure(message, std::move(inner)), statusCode(statusCode)
{
}

MorvoServiceException::MorvoServiceException(std::exception_ptr inner)
    : Failure(Inspect(inner) ? Inspect(inner)->what() : "", inner)
{
}

MorvoUnmarshallingException::MorvoUnmarshallingException(const UnreadableAnswer& answer, std::exception_ptr inner)
    : MorvoServiceException(DescribeUnreadable(answer), std::move(inner), answer.statusCode),
      lastKnownLocation(answer.lastKnownLocation), responseBody(answer.responseBody)
{
    requestId = answer.requestId;
}

MorvoDateTimeUnmarshallingException::MorvoDateTimeUnmarshallingException(const UnreadableAnswer& answer,
                                                                         std::string invalidDateTimeToken,
                                                                         std::exception_ptr inner)
    : MorvoUnmarshallingException(answer, std::move(inner)), invalidDateTimeToken(std::move(invalidDateTimeToken))
{
}

HttpErrorResponseException::HttpErrorResponseException(std::shared_ptr<WebResponseData> response,
                                                       const std::string& message, std::exception_ptr inner)
    : Failure(message, std::move(inner)), response(std::move(response))
{
}

bool IsMorvoFailure(const std::exception& failure)
{
    return dynamic_cast<const MorvoServiceException*>(&failure) || dynamic_cast<const MorvoClientException*>(&failure);
}

std::string LoggableBody(std::string_view body)
{
    // The body may be cut off or no JSON at all, so it is searched as text.
    static constexpr std::string_view blanks = " \t\r\n";
    const auto endOfText = [&](std::size_t from)
    {
        while (from < body.size() && body[from] != '"')
            from += body[from] == '\\' ? 2 : 1;
        return std::min(from, body.size());
    };

    body = body.substr(0, std::size_t(MorvoConfigs::Snapshot()->loggingConfig.logResponsesSizeLimit));
    std::string shown;
    std::size_t copied = 0;
    for (std::size_t quote = body.find('"'); quote != body.npos; quote = body.find('"', quote))
    {
        const std::size_t end = endOfText(quote + 1);
        const std::string_view name = body.substr(quote + 1, end - quote - 1);
        quote = std::min(end + 1, body.size());
        const std::size_t colon = body.find_first_not_of(blanks, quote);
        if (colon == body.npos || body[colon] != ':' || !IsSecret(name))
            continue;
        const std::size_t value = body.find_first_not_of(blanks, colon + 1);
        if (value == body.npos || body[value] != '"')
            continue;
        shown += body.substr(copied, value + 1 - copied);
        shown += "***";
        copied = endOfText(value + 1);
        quote = std::min(copied + 1, body.size());
    }
    return shown += body.substr(copied);
}
}
