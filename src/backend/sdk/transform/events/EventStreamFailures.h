#pragma once

#include "backend/sdk/util/Failure.h"

#include <cstdint>

namespace Morvo
{
/// What the service announced in its stream. A service's own failure type derives from it.
struct EventStreamException : Failure
{
    using Failure::Failure;
};

struct EventStreamErrorCodeException : EventStreamException
{
    EventStreamErrorCodeException(std::int32_t errorCode, const std::string& message)
        : EventStreamException(message), errorCode(errorCode)
    {
    }
    std::int32_t errorCode;
};

struct UnknownEventStreamException : EventStreamException
{
    explicit UnknownEventStreamException(const std::string& exceptionType)
        : EventStreamException(exceptionType), exceptionType(exceptionType)
    {
    }
    std::string exceptionType;
};

/// A whole message lacks a header that tells what it is.
struct EventStreamValidationException : Failure
{
    using Failure::Failure;
};

struct UnknownEventStreamMessageTypeException : Failure
{
    using Failure::Failure;
};

struct EventStreamChecksumFailureException : Failure
{
    using Failure::Failure;
};

struct EventStreamParseException : Failure
{
    using Failure::Failure;
};

struct EventStreamDecoderIllegalStateException : Failure
{
    using Failure::Failure;
};
}
