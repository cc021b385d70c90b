/*
 * Constructs failures and puts one, with its inner causes, into a line of text. FailureText calls
 * itself for each cause that InnerOf finds, and InnerOf opens the stored exception_ptr through
 * Inspect.
 */
#include "backend/sdk/util/Failure.h"

#include "backend/sdk/util/text/TypeName.h"

#include <fmt/format.h>

namespace Morvo
{
Failure::Failure(const std::string& message, std::exception_ptr inner) : std::runtime_error(message)
{
    innerException = std::move(inner);
}

const std::exception* Inspect(const std::exception_ptr& failure)
{
    if (!failure)
        return nullptr;
    try
    {
        // An exception_ptr can't be looked into directly, so it is thrown and caught here. Callers
        // must keep it for as long as they use the result.
        std::rethrow_exception(failure);
    }
    catch (const std::exception& standard)
    {
        return &standard;
    }
    catch (...)
    {
        return nullptr;
    }
}

const std::exception* InnerOf(const std::exception& failure)
{
    // Null for a type not derived from Failure, which ends the chain.
    const auto* ours = dynamic_cast<const Failure*>(&failure);
    return ours ? Inspect(ours->innerException) : nullptr;
}

std::string FailureName(const std::exception& failure)
{
    const std::string name = FullTypeName(typeid(failure));
    constexpr std::string_view sdk = "Morvo::";
    // "Morvo::ArgumentException" becomes "ArgumentException"; names from elsewhere stay whole.
    return name.starts_with(sdk) ? name.substr(sdk.size()) : name;
}

std::string FailureText(const std::exception& failure)
{
    const std::exception* inner = InnerOf(failure);
    // Outermost first, as in "A: x <- B: y".
    return fmt::format("{}: {}{}", FailureName(failure), failure.what(), inner ? " <- " + FailureText(*inner) : "");
}

ArgumentException::ArgumentException(const std::string& message, std::string paramName)
    : Failure(message), paramName(std::move(paramName))
{
}

// The name comes first here, but second in the base class.
ArgumentNullException::ArgumentNullException(const std::string& paramName, const std::string& message)
    : ArgumentException(message.empty() ? fmt::format("The argument {} is missing", paramName) : message, paramName)
{
}

ArgumentOutOfRangeException::ArgumentOutOfRangeException(const std::string& paramName, const std::string& message)
    : ArgumentException(message.empty() ? fmt::format("The argument {} is out of range", paramName) : message,
                        paramName)
{
}

ObjectDisposedException::ObjectDisposedException(const std::string& objectName)
    : Failure(fmt::format("{} has been disposed", objectName))
{
}
}
