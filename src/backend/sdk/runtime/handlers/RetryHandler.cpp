/*
 * Runs the inner handlers again and again until one attempt succeeds or the policy refuses
 * another. Each failed attempt goes through CountRetry, then a new send token, a rewound body and
 * a pause, in that order. The policy makes the decisions, while this loop keeps the context fit
 * for the next attempt.
 */
#include "backend/sdk/runtime/handlers/RetryHandler.h"

namespace Morvo
{
void RetryHandler::InvokeSync(ExecutionContext& context)
{
    retryPolicy->ObtainSendToken(context, nullptr);
    while (true)
    {
        try
        {
            // Otherwise an attempt that gets no answer would be judged by the Date header and
            // status of the one before.
            context.httpResponse = nullptr;
            InvokeInner(context);
            return retryPolicy->NotifySuccess(context);
        }
        catch (const std::exception& failure)
        {
            if (!CountRetry(context, failure))
                throw;
            // If no token is to be had, this throws out of the loop with the last failure as its
            // cause.
            retryPolicy->ObtainSendToken(context, std::current_exception());
        }
        // The failed attempt may have read part of the body; without this the next one would send
        // only the rest.
        context.request->RewindContentStream();
        const auto timing = context.metrics.StartEvent(Metric::RetryPauseTime);
        retryPolicy->WaitBeforeRetry(context);
    }
}

bool RetryHandler::CountRetry(ExecutionContext& context, const std::exception& failure)
{
    const DefaultRequest& request = *context.request;
    const std::string what = fmt::format("{0} making request {1} to {2}.", FailureName(failure), request.requestName,
                                         request.endpoint->AbsoluteUri());
    if (!retryPolicy->Retry(context, failure))
    {
        logger.Error(failure, "{} Attempt {}.", what, context.retries + 1);
        return false;
    }
    // Raised before the pause is computed, so the first pause is that for 1 retry, not for 0.
    context.metrics.SetCounter(Metric::AttemptCount, ++context.retries);
    logger.InfoFormat("{} Attempting retry {} of {}.", what, context.retries, retryPolicy->maxRetries);
    return true;
}
}
