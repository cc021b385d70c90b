#pragma once

#include <exception>
#include <stdexcept>
#include <string>

namespace Morvo
{
/// The base of all that the SDK throws.
class Failure : public std::runtime_error
{
public:
    explicit Failure(const std::string& message, std::exception_ptr inner = nullptr);

    /// What led to this one; may be none.
    std::exception_ptr innerException;
};

/// The failure behind a pointer, for as long as that lives. None when it is no standard exception.
const std::exception* Inspect(const std::exception_ptr& failure);

const std::exception* InnerOf(const std::exception& failure);

/// The failure itself when it is of this kind, else the first such among its inner ones.
template<class Kind>
const Kind* FindFailure(const std::exception& failure)
{
    for (const std::exception* link = &failure; link; link = InnerOf(*link))
        if (const auto* found = dynamic_cast<const Kind*>(link))
            return found;
    return nullptr;
}

/// The class of a failure, for the log.
std::string FailureName(const std::exception& failure);

/// Classes and messages of a failure and its inner ones.
std::string FailureText(const std::exception& failure);

struct ArgumentException : Failure
{
    explicit ArgumentException(const std::string& message, std::string paramName = {});

    std::string paramName;
};
struct ArgumentNullException : ArgumentException
{
    explicit ArgumentNullException(const std::string& paramName, const std::string& message = {});
};
struct ArgumentOutOfRangeException : ArgumentException
{
    explicit ArgumentOutOfRangeException(const std::string& paramName, const std::string& message = {});
};
struct ObjectDisposedException : Failure
{
    explicit ObjectDisposedException(const std::string& objectName);
};
struct OperationCanceledException : Failure
{
    OperationCanceledException() : Failure("The operation was cancelled") {}
};
struct InvalidOperationException : Failure
{
    using Failure::Failure;
};
struct InvalidDataException : Failure
{
    using Failure::Failure;
};
struct InvalidCastException : Failure
{
    using Failure::Failure;
};
/// A text that isn't the number, date or truth value that it should be.
struct FormatException : Failure
{
    using Failure::Failure;
};
struct NotSupportedException : Failure
{
    using Failure::Failure;
};
struct NotImplementedException : Failure
{
    using Failure::Failure;
};
struct IOException : Failure
{
    using Failure::Failure;
};
}
