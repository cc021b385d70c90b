#include "backend/sdk/Failures.h"

#include "backend/sdk/MorvoConfigs.h"

#include <algorithm>
#include <boost/algorithm/string/predicate.hpp>
#include <boost/core/demangle.hpp>
#include <fmt/ranges.h>
#include <unordered_map>

namespace
{
std::string Describe(const ErrorResponse& error)
{
    return error.message.value_or(
        fmt::format("Error making request with Error Code {} and Http Status Code {}. No further error information was "
                    "returned by the service.",
                    error.code, HttpStatusName(error.statusCode)));
}

std::string DescribeUnreadable(const std::string& requestId, const std::string& body, int status,
                               const std::string& reason)
{
    std::vector<std::string> facts;
    if (!requestId.empty())
        facts.push_back("Request ID: " + requestId);
    if (!body.empty())
        facts.push_back("Response Body: " + LoggableBody(body));
    facts.push_back(fmt::format("HTTP Status Code: {} {}", status, HttpStatusName(status)));
    return fmt::format("Error unmarshalling response back from Morvo. {}{}{}", reason, reason.empty() ? "" : " ",
                       fmt::join(facts, ", "));
}

bool IsSecret(std::string_view name)
{
    static constexpr std::string_view ends[] = {"token", "credential", "password", "secret", "loginid"};
    return std::any_of(std::begin(ends), std::end(ends), [&](auto end) { return boost::iends_with(name, end); });
}
}

MorvoServiceException::MorvoServiceException(const ErrorResponse& error)
    : std::runtime_error(Describe(error)), errorType(error.type), errorCode(error.code), requestId(error.requestId),
      statusCode(error.statusCode)
{
}

MorvoUnmarshallingException::MorvoUnmarshallingException(std::string requestId, std::string responseBody,
                                                         int statusCode, const std::string& reason)
    : MorvoServiceException({ErrorType::Unknown,
                             {},
                             DescribeUnreadable(requestId, responseBody, statusCode, reason),
                             requestId,
                             statusCode}),
      responseBody(std::move(responseBody))
{
}

std::string HttpStatusName(int status)
{
    static const std::unordered_map<int, const char*> names{
        {200, "OK"},
        {201, "Created"},
        {202, "Accepted"},
        {204, "NoContent"},
        {301, "Moved"},
        {302, "Redirect"},
        {303, "SeeOther"},
        {304, "NotModified"},
        {307, "TemporaryRedirect"},
        {308, "PermanentRedirect"},
        {400, "BadRequest"},
        {401, "Unauthorized"},
        {403, "Forbidden"},
        {404, "NotFound"},
        {405, "MethodNotAllowed"},
        {408, "RequestTimeout"},
        {409, "Conflict"},
        {410, "Gone"},
        {413, "RequestEntityTooLarge"},
        {415, "UnsupportedMediaType"},
        {421, "MisdirectedRequest"},
        {429, "TooManyRequests"},
        {500, "InternalServerError"},
        {501, "NotImplemented"},
        {502, "BadGateway"},
        {503, "ServiceUnavailable"},
        {504, "GatewayTimeout"},
    };
    const auto name = names.find(status);
    return name == names.end() ? std::to_string(status) : name->second;
}

std::string FailureName(const std::exception& failure)
{
    return boost::core::demangle(typeid(failure).name());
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

    body = body.substr(0, std::size_t(MorvoConfigs::Current().logResponsesSizeLimit));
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
