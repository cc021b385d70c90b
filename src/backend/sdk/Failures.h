#pragma once

#include <optional>
#include <stdexcept>
#include <string>

/// The client refused to send: a setting is missing or unusable.
struct MorvoClientException : std::runtime_error
{
    using std::runtime_error::runtime_error;
};

enum class ErrorType
{
    Sender,
    Receiver,
    Unknown
};

/// What a service told about a request that it refused.
struct ErrorResponse
{
    ErrorType type = ErrorType::Unknown;
    std::string code;
    std::optional<std::string> message;
    std::string requestId;
    int statusCode = 0;
};

/// A service answered with a failure. Each service derives its own kinds.
class MorvoServiceException : public std::runtime_error
{
public:
    explicit MorvoServiceException(const ErrorResponse& error);

    ErrorType errorType;
    std::string errorCode;
    std::string requestId;
    int statusCode;
};

/// An answer came, but it can't be read.
class MorvoUnmarshallingException : public MorvoServiceException
{
public:
    /// `reason` may be empty. The text shows the body without its secrets, the field keeps it whole.
    MorvoUnmarshallingException(std::string requestId, std::string responseBody, int statusCode,
                                const std::string& reason = {});

    std::string responseBody;
};

/// "NotFound" for 404; the number itself when it has no name.
std::string HttpStatusName(int status);

/// The class of a failure, for the log.
std::string FailureName(const std::exception& failure);

/// The beginning of a message's body as a log may show it: values of tokens, passwords and login ids are blanked.
std::string LoggableBody(std::string_view body);
