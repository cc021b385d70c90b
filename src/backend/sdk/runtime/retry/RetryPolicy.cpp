/*
 * Decides whether a failed attempt may be repeated. Retry checks the limits first, then looks for
 * a wrong clock, then sorts the failure by type, status and error code, and at last asks OnRetry
 * for tokens from the shared budget. Its findings go into the context, where the signer, the
 * monitoring and NotifySuccess pick them up. Subclasses supply the pauses and can add to OnRetry
 * and NotifySuccess.
 */
#include "backend/sdk/runtime/retry/RetryPolicy.h"

#include "backend/sdk/runtime/CorrectClockSkew.h"
#include "backend/sdk/runtime/Failures.h"
#include "backend/sdk/runtime/WireHeaders.h"
#include "backend/sdk/runtime/retry/RetryPolicies.h"

namespace Morvo
{
namespace
{
constexpr Duration clockSkewThreshold = std::chrono::minutes(5);

const MorvoServiceException* AsRefusal(const std::exception& failure)
{
    return dynamic_cast<const MorvoServiceException*>(&failure);
}

// False for a failure that isn't the service's own, since it has no error code.
bool MayBeSkew(const MorvoServiceException* refusal)
{
    static constexpr std::string_view codes[] = {"",
                                                 "RequestTimeTooSkewed",
                                                 "RequestExpired",
                                                 "InvalidSignatureException",
                                                 "SignatureDoesNotMatch",
                                                 "AuthFailure",
                                                 "RequestInTheFuture"};
    return refusal && std::any_of(std::begin(codes), std::end(codes),
                                  [&](auto code) { return EqualsIgnoringCase(refusal->errorCode, code); });
}

/// Some refusals tell the server's time only in their text: "… (20240305T070809Z + 15 min)".
std::optional<Instant> ServerTimeIn(std::string_view message)
{
    // In the example above, the part after the bracket is cut at " + ", which leaves
    // "20240305T070809Z" to be parsed. When there is no " + " the cut is made at " - ". Without a
    // bracket or a sign there is no time to be had.
    const std::size_t start = message.find('(');
    if (start == message.npos)
        return {};
    message.remove_prefix(start + 1);
    const std::size_t end = message.find(message.find(" + ") != message.npos ? " + " : " - ");
    return end == message.npos ? std::nullopt : TryParseExact(message.substr(0, end), "%Y%m%dT%H%M%SZ");
}
}

std::unique_ptr<RetryPolicy> RetryPolicy::For(const ClientConfig& config, Logger logger)
{
    std::unique_ptr<RetryPolicy> policy;
    switch (config.RetryMode())
    {
    case RequestRetryMode::Legacy:
        policy = std::make_unique<DefaultRetryPolicy>(config);
        break;
    case RequestRetryMode::Standard:
        policy = std::make_unique<StandardRetryPolicy>(config);
        break;
    case RequestRetryMode::Adaptive:
        policy = std::make_unique<AdaptiveRetryPolicy>(config);
        break;
    default:
        throw InvalidOperationException("Unknown retry mode");
    }
    // The constructors take no logger, so it has to be set here before the policy is used.
    policy->_logger = std::move(logger);
    return policy;
}

// With throttleRetries off there is no budget: OnRetry then lets each retry through and
// NotifySuccess gives nothing back. Policies for the same service URL share one budget, even
// across clients.
RetryPolicy::RetryPolicy(const ClientConfig& config, CapacityManager costs)
    : maxRetries(config.MaxErrorRetry()), throttlingErrorCodes{"Throttling",
                                                               "ThrottlingException",
                                                               "ThrottledException",
                                                               "RequestThrottledException",
                                                               "TooManyRequestsException",
                                                               "ProvisionedThroughputExceededException",
                                                               "TransactionInProgressException",
                                                               "RequestLimitExceeded",
                                                               "BandwidthLimitExceeded",
                                                               "LimitExceededException",
                                                               "RequestThrottled",
                                                               "SlowDown",
                                                               "PriorRequestNotComplete"},
      _costs(costs),
      _retryCapacity(config.throttleRetries ? costs.GetRetryCapacity(config.DetermineServiceURL()) : nullptr)
{
}

bool RetryPolicy::Retry(ExecutionContext& context, const std::exception& failure)
{
    const bool canRetry = !RetryLimitReached(context) && CanRetry(context);
    // With monitoring on, the failure is still classified after the last attempt, because the
    // call's report says whether it was retryable.
    if (!canRetry && !context.csmEnabled)
        return false;
    // Does more than ask: it may store a new clock correction and clear isSigned. It comes first
    // so that a skew is corrected even when the failure is retryable for another reason.
    const bool isClockskew = IsClockskew(context, failure);
    context.isLastExceptionRetryable = isClockskew || RetryForException(context, failure);
    if (!context.isLastExceptionRetryable || !canRetry)
        return false;
    // Has to be set before OnRetry, which takes the cost by this type. NotifySuccess later uses
    // the same type to give back.
    context.lastCapacityType = IsServiceTimeoutError(failure) ? CapacityType::Timeout : CapacityType::Retry;
    return OnRetry(context, isClockskew, IsThrottlingError(failure));
}

void RetryPolicy::NotifySuccess(ExecutionContext& context)
{
    // Gives back one amount, not the sum of all retries: after two ordinary retries at 5 tokens
    // each, a success returns 5 of the 10.
    if (_retryCapacity)
        _costs.ReleaseCapacity(context.lastCapacityType, *_retryCapacity);
}

bool RetryPolicy::OnRetry(ExecutionContext& context, bool bypassAcquireCapacity, bool)
{
    // A retry after a clock correction is free. The order matters, since TryAcquireCapacity takes
    // tokens as it answers.
    return bypassAcquireCapacity || !_retryCapacity ||
           _costs.TryAcquireCapacity(*_retryCapacity, context.lastCapacityType);
}

bool RetryPolicy::RetryForException(ExecutionContext& context, const std::exception& failure) const
{
    if (IsThrottlingError(failure) || IsTransientError(context, failure) || IsServiceTimeoutError(failure))
        return true;
    const auto* refusal = AsRefusal(failure);
    // The old count is compared, so the first such refusal in a context is retried and later ones
    // are not. They return here and never reach the list of error codes.
    if (refusal && refusal->statusCode == invalidEndpointStatus)
        return context.endpointDiscoveryRetries++ == 0;
    return refusal && errorCodesToRetryOn.contains(refusal->errorCode);
}

bool RetryPolicy::IsThrottlingError(const std::exception& failure) const
{
    const auto* refusal = AsRefusal(failure);
    // Either sign is enough: the refusal's own retry details, or a code on the list. A refusal
    // without details counts as not throttling by them.
    return refusal && (refusal->Retryable().value_or(RetryableDetails()).throttling ||
                       throttlingErrorCodes.contains(refusal->errorCode));
}

bool RetryPolicy::IsServiceTimeoutError(const std::exception& failure) const
{
    const auto* refusal = AsRefusal(failure);
    return refusal && timeoutErrorCodesToRetryOn.contains(refusal->errorCode);
}

bool RetryPolicy::IsTransientError(const ExecutionContext& context, const std::exception& failure) const
{
    if (FindFailure<IOException>(failure))
        return true;
    // Three kinds count: a refusal that carries retry details, one with a listed status that isn't
    // throttling, and a 200 whose body could not be read, where a new attempt may bring a whole
    // one.
    if (const auto* refusal = AsRefusal(failure))
        if (refusal->Retryable() ||
            (httpStatusCodesToRetryOn.contains(refusal->statusCode) && !IsThrottlingError(failure)) ||
            (refusal->statusCode == 200 && dynamic_cast<const MorvoUnmarshallingException*>(refusal)))
            return true;

    const auto* transport = FindFailure<HttpRequestException>(failure);
    // An HttpRequestException that is the failure itself counts whatever its status. One found
    // further down counts only with status 0, which means that no HTTP status came with it.
    if (transport && (transport == &failure || transport->statusCode == 0))
        return true;
    // The search starts at the inner failure, so an ObjectDisposedException at the top isn't taken
    // for a transient one here.
    if (const std::exception* inner = InnerOf(failure); inner && FindFailure<ObjectDisposedException>(*inner))
        return true;
    // A cancellation that the caller did not ask for may be retried; one that the caller asked for
    // must end the call.
    return dynamic_cast<const OperationCanceledException*>(&failure) && !context.cancellationToken.stop_requested();
}

bool RetryPolicy::IsClockskew(ExecutionContext& context, const std::exception& failure) const
{
    // The answer to a HEAD has no body that could name a code.
    if (!EqualsIgnoringCase(context.request->httpMethod, "HEAD") && !MayBeSkew(AsRefusal(failure)))
        return false;
    // The Date header comes first, and the text of the failure is tried only when the header is
    // missing or can't be parsed. There may be no answer at all, as RetryHandler clears it before
    // each attempt.
    auto serverTime =
        context.httpResponse ? TryParseRFC822(context.httpResponse->headers.Get(WireHeaders::date)) : std::nullopt;
    if (!serverTime)
        serverTime = ServerTimeIn(failure.what());

    const std::string endpoint = context.request->endpoint->AbsoluteUri();
    // The server is compared with the corrected time, so a correction that already works isn't
    // taken for a new skew. A clock 10 minutes behind with a correction of 10 minutes differs by
    // 0. A difference of exactly 5 minutes is still accepted.
    const Instant now = UtcNow(), corrected = CorrectClockSkew::GetCorrectedUtcNowForEndpoint(endpoint);
    if (!serverTime || std::chrono::abs(*serverTime - corrected) <= clockSkewThreshold)
        return false;

    _logger.InfoFormat("Identified clock skew: local time = {0}, local time with correction = {1}, current clock skew "
                       "correction = {2}, server time = {3}, service endpoint = {4}.",
                       FormatGeneral(now), FormatGeneral(corrected), FormatDuration(context.clientConfig.ClockOffset()),
                       FormatGeneral(*serverTime), endpoint);
    // Measured from the raw local time and not from the corrected one, so the value is the whole
    // correction and not an addition to the last. Server 12:10 and local 12:00 give plus 10
    // minutes.
    CorrectClockSkew::SetClockCorrectionForEndpoint(endpoint, *serverTime - now);
    // The correction is stored by now, but it earns no retry when correcting is switched off or a
    // global correction is set. The failure can still be retried under the other rules.
    if (!MorvoConfigs::Snapshot()->correctForClockSkew || CorrectClockSkew::GlobalClockCorrection())
        return false;
    _logger.InfoFormat("Setting clock skew correction: new clock skew correction = {0}, service endpoint = {1}.",
                       FormatDuration(*serverTime - now), endpoint);
    // Makes Signer sign again with the next attempt; otherwise it would send the old signature
    // unless resignRetries is set.
    context.isSigned = false;
    return true;
}
}
