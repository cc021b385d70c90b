/*
 * Supplies the pauses of the three retry modes and, for the adaptive one, a limit on the sending
 * rate. RetryHandler asks for a send token before each attempt and for a pause before each repeat;
 * both wait through the client's own wait function with the call's cancellation token. The
 * adaptive policy tells its token bucket how attempts went and leaves the rest to the standard
 * policy.
 */
#include "backend/sdk/runtime/retry/RetryPolicies.h"

#include "backend/sdk/runtime/Failures.h"

#include <cmath>
#include <random>

namespace Morvo
{
void DefaultRetryPolicy::WaitBeforeRetry(ExecutionContext& context)
{
    context.clientConfig.wait(CalculateRetryDelay(context.retries, maxBackoffInMilliseconds),
                              context.cancellationToken);
}

std::chrono::milliseconds DefaultRetryPolicy::CalculateRetryDelay(int retries, int maxBackoffInMilliseconds)
{
    // Two retries give 16 * 100 = 1600 ms; five give 102400 ms, which the default limit cuts to
    // 30000. The cut is made on the double, before the conversion to int could overflow. For 0
    // retries the limit isn't applied.
    const double delay = std::pow(4, retries) * 100;
    return std::chrono::milliseconds(int(retries >= 1 ? std::min<double>(delay, maxBackoffInMilliseconds) : delay));
}

bool DefaultRetryPolicy::ContainErrorMessage(const std::exception& failure)
{
    static constexpr std::string_view messages[] = {"The server returned an invalid or unrecognized response",
                                                    "The connection with the server was terminated abnormally",
                                                    "An error occurred while sending the request.",
                                                    "Failed sending data to the peer"};
    // Walks from the failure down through its inner ones. A text has to match as a whole, apart
    // from upper and lower case.
    for (const std::exception* link = &failure; link; link = InnerOf(*link))
        for (const std::string_view message : messages)
            if (EqualsIgnoringCase(link->what(), message))
                return true;
    return false;
}

void StandardRetryPolicy::WaitBeforeRetry(ExecutionContext& context)
{
    context.clientConfig.wait(CalculateRetryDelay(context.retries, maxBackoffInMilliseconds),
                              context.cancellationToken);
}

std::chrono::milliseconds StandardRetryPolicy::CalculateRetryDelay(int retries, int maxBackoffInMilliseconds)
{
    // One generator for each thread, since std::mt19937 must not be shared without a lock.
    thread_local std::mt19937 source{std::random_device{}()};
    const double jitter = std::uniform_real_distribution(0.0, 1.0)(source);
    // The third retry with a jitter of 0.5 waits 0.5 * 4 * 1000 = 2000 ms. The limit is applied
    // after the jitter: at the sixth retry the range goes up to 32000 ms, so each jitter above
    // 0.625 ends at the default limit of 20000.
    return std::chrono::milliseconds(
        int(std::min<double>(std::ldexp(jitter, retries - 1) * 1000, maxBackoffInMilliseconds)));
}

void AdaptiveRetryPolicy::ObtainSendToken(ExecutionContext& context, std::exception_ptr cause)
{
    const bool failFast = context.clientConfig.fastFailRequests;
    const auto wait = [&](double seconds)
    {
        // Rounded up, so that a wait of 0.0004 seconds becomes 1 ms and not 0, which would ask for
        // the token too early.
        context.clientConfig.wait(std::chrono::milliseconds(std::int64_t(std::ceil(seconds * 1000))),
                                  context.cancellationToken);
    };
    if (_tokenBucket.TryAcquireToken(failFast, wait))
        return;
    // `cause` is null for the first attempt and holds the last failure for a retry; it picks the
    // text and becomes the inner exception.
    throw MorvoClientException(
        fmt::format(
            "{}. {}",
            cause ? "While attempting to retry a request error capacity could not be obtained"
                  : "The initial request cannot be attempted because capacity could not be obtained",
            failFast ? "The client is configured to fail fast and there is insufficent capacity to attempt the request."
                     : "There is insufficent capacity to attempt the request after attempting to obtain capacity "
                       "multiple times."),
        cause);
}

bool AdaptiveRetryPolicy::OnRetry(ExecutionContext& context, bool bypassAcquireCapacity, bool isThrottlingError)
{
    // Comes before the capacity check, so throttling slows the client down even when the retry is
    // then refused.
    _tokenBucket.UpdateClientSendingRate(isThrottlingError);
    return StandardRetryPolicy::OnRetry(context, bypassAcquireCapacity, isThrottlingError);
}

void AdaptiveRetryPolicy::NotifySuccess(ExecutionContext& context)
{
    // A success is reported as not throttled, besides giving tokens back to the retry budget.
    _tokenBucket.UpdateClientSendingRate(false);
    StandardRetryPolicy::NotifySuccess(context);
}
}
