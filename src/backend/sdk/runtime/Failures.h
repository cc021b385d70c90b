#pragma once

#include "backend/sdk/util/Failure.h"

#include <memory>
#include <optional>

namespace Morvo
{
class WebResponseData;

/// The client refused to go on: a setting is missing or unusable.
struct MorvoClientException : Failure
{
    using Failure::Failure;
};

struct SignatureException : Failure
{
    using Failure::Failure;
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
    ErrorType type = ErrorType::Sender;
    std::string code;
    std::optional<std::string> message;
    std::string requestId;
    int statusCode = 0;
    std::exception_ptr innerException = nullptr;
};

struct RetryableDetails
{
    bool throttling = false;
};

/// A service answered with a failure. Each service derives its own kinds.
class MorvoServiceException : public Failure
{
public:
    explicit MorvoServiceException(const ErrorResponse& error);
    explicit MorvoServiceException(const std::string& message, std::exception_ptr inner = nullptr, int statusCode = 0);
    /// With the inner failure's message.
    explicit MorvoServiceException(std::exception_ptr inner);

    /// A kind that is worth another attempt whatever its status is says so here.
    virtual std::optional<RetryableDetails> Retryable() const { return {}; }

    ErrorType errorType = ErrorType::Sender;
    std::string errorCode;
    std::string requestId;
    int statusCode = 0;
};

/// All that is known of an answer that can't be read.
struct UnreadableAnswer
{
    std::string requestId = {};
    std::string lastKnownLocation = {};
    std::string responseBody = {};
    std::string message = {};
    int statusCode = 0;
};

/// An answer came, but it can't be read. The text shows the body without its secrets, the field keeps it whole.
class MorvoUnmarshallingException : public MorvoServiceException
{
public:
    explicit MorvoUnmarshallingException(const UnreadableAnswer& answer, std::exception_ptr inner = nullptr);

    std::string lastKnownLocation;
    std::string responseBody;
};

class MorvoDateTimeUnmarshallingException : public MorvoUnmarshallingException
{
public:
    MorvoDateTimeUnmarshallingException(const UnreadableAnswer& answer, std::string invalidDateTimeToken,
                                        std::exception_ptr inner = nullptr);

    std::string invalidDateTimeToken;
};

/// An answer that is no success, on its way from the HTTP handler to the one that makes a service's failure of it.
class HttpErrorResponseException : public Failure
{
public:
    explicit HttpErrorResponseException(std::shared_ptr<WebResponseData> response,
                                        const std::string& message = "The answer is no success",
                                        std::exception_ptr inner = nullptr);

    std::shared_ptr<WebResponseData> response;
};

/// Whether it is a service's or the client's failure already, which nobody needs to wrap.
bool IsMorvoFailure(const std::exception& failure);
/// Whether the answer didn't come to its end, so that nothing can be said about it.
bool IsOfTheLine(const std::exception& failure);
}
