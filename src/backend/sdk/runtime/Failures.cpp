#include "backend/sdk/runtime/Failures.h"

#include "backend/sdk/runtime/HttpMessage.h"
#include "backend/sdk/util/log/LoggableBody.h"
#include "backend/sdk/util/text/Text.h"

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

bool IsOfTheLine(const std::exception& failure)
{
    return dynamic_cast<const HttpRequestException*>(&failure) ||
           dynamic_cast<const OperationCanceledException*>(&failure);
}
}
