/*
 * Turns the raw answer into either a response object or a typed exception. Successful answers go
 * through Unmarshaller to ReadResponse; refusals arrive as HttpErrorResponseException in
 * ErrorHandler, which decodes, reads and rethrows them as the service's own failure. The exception
 * is a 404 that the request wants suppressed, which is read like a success. The handlers share
 * context.httpResponse, and Brotli decoding has to replace its body before a reader is created on
 * it.
 */
#include "backend/sdk/runtime/handlers/ResponseHandlers.h"

#include "backend/sdk/runtime/Failures.h"
#include "backend/sdk/runtime/WireHeaders.h"
#include "backend/sdk/transform/ResponseUnmarshaller.h"
#include "backend/sdk/util/log/LoggableBody.h"
#include "backend/sdk/util/streams/BrotliStream.h"

namespace Morvo
{
namespace
{
// Leaves the answer alone unless its encoding is exactly "br", in any case of letters. The new
// stream takes over the old body, so nobody else should read the old one afterwards.
void DecodeIfBrotli(WebResponseData& answer)
{
    if (EqualsIgnoringCase(answer.headers.Get(WireHeaders::contentEncoding), "br"))
        answer.TransformContent([](std::shared_ptr<Stream> body)
                                { return std::make_shared<BrotliStream>(std::move(body)); });
}

/// Call it while `failure` is being handled.
[[noreturn]] void FailAsUnreadable(const std::exception& failure, const WebResponseData& answer, std::string body)
{
    // These keep their own type, which the retry policy looks at. The bare throw passes on the
    // original object, where throwing `failure` would copy only its std::exception part.
    if (IsMorvoFailure(failure) || IsOfTheLine(failure))
        throw;
    // The original exception goes along as the inner one, so the cause of the bad parse isn't
    // lost.
    throw MorvoUnmarshallingException({.requestId = answer.headers.Get(WireHeaders::requestId),
                                       .responseBody = std::move(body),
                                       .statusCode = answer.statusCode},
                                      std::current_exception());
}

void ReadResponse(ExecutionContext& context, const Logger& logger, bool supportsLogging)
{
    const auto processing = context.metrics.StartEvent(Metric::ResponseProcessingTime);
    const ResponseUnmarshaller& reader = *context.options.responseUnmarshaller;
    WebResponseData& answer = *context.httpResponse;
    const auto body =
        reader.CreateContext(context.httpResponse, supportsLogging || context.clientConfig.readEntireResponse, false);
    answer.DisposeBody(); // the reader's stream is all that holds it now

    // Shared by both ways out. On failure it has to run before FailAsUnreadable, which never
    // returns.
    const auto log = [&]
    {
        const LoggingConfig logging = MorvoConfigs::Snapshot()->loggingConfig;
        if (supportsLogging &&
            (context.clientConfig.logResponse || logging.logResponses == ResponseLoggingOption::Always))
            logger.DebugFormat("Received response (truncated to {0} bytes): [{1}]", logging.logResponsesSizeLimit,
                               LoggableBody(body->ResponseBody()));
    };
    try
    {
        const auto unmarshalling = context.metrics.StartEvent(Metric::ResponseUnmarshallTime);
        const auto response = reader.UnmarshallResponse(*body);
        context.metrics.AddProperty(Metric::StatusCode, HttpStatusName(answer.statusCode));
        context.metrics.AddProperty(Metric::BytesProcessed, std::to_string(response->contentLength));
        if (!response->responseMetadata.requestId.empty())
            context.metrics.AddProperty(Metric::MorvoRequestID, response->responseMetadata.requestId);
        // With a streaming property the caller reads the body later, so there is no complete body
        // to check yet.
        if (!reader.HasStreamingProperty())
            body->ValidateCRC32IfAvailable();
        // Set only after the checksum has passed, so a damaged body leaves no response behind.
        context.response = response;
    }
    catch (const std::exception& failure)
    {
        log();
        FailAsUnreadable(failure, answer, body->ResponseBody());
    }
    log();
}
}

// The more specific catch has to come first, or refusals would be treated like broken connections
// and never be read. This returns normally after a refusal only when HandleRefusal has accepted a
// suppressed 404.
void ErrorHandler::InvokeSync(ExecutionContext& context)
{
    try
    {
        InvokeInner(context);
    }
    catch (const HttpErrorResponseException& refusal)
    {
        Note(context, refusal);
        // The answer travels inside the exception up to here. Storing it lets the retry policy
        // read its Date header and the monitoring report its status.
        context.httpResponse = refusal.response;
        HandleRefusal(context, std::current_exception());
    }
    catch (const std::exception& failure)
    {
        Note(context, failure);
        // Nobody will read this answer any more, so its body is given up before the failure moves
        // on.
        if (context.httpResponse)
            context.httpResponse->DisposeBody();
        throw;
    }
}

void ErrorHandler::Note(ExecutionContext& context, const std::exception& failure) const
{
    logger.Error(failure, "An exception of type {0} was handled in ErrorHandler.", FailureName(failure));
    context.metrics.AddProperty(Metric::Exception, FailureName(failure));
}

void ErrorHandler::HandleRefusal(ExecutionContext& context, std::exception_ptr refusal) const
{
    try
    {
        // A refusal is thrown past the decoding step in BrotliCompressionHandler, so it has to be
        // decoded here.
        DecodeIfBrotli(*context.httpResponse);
    }
    catch (const IOException& failure)
    {
        // Not rethrown: the refusal itself tells the caller more than the broken body would.
        logger.Error(failure, "The body of a refusal can't be decoded; its status and headers must do.");
    }
    if (context.request->suppress404Exceptions && context.httpResponse->statusCode == 404)
        return ReadResponse(context, logger, false);

    context.metrics.AddProperty(Metric::StatusCode, HttpStatusName(context.httpResponse->statusCode));
    // The service's failure is carried out of the try block and thrown below it. Thrown inside, it
    // would be caught and logged as a failure to unmarshall.
    std::exception_ptr serviceFailure;
    try
    {
        serviceFailure = ReadRefusal(context, std::move(refusal));
    }
    catch (const std::exception& failure)
    {
        logger.Error(failure, "Failed to unmarshall a service error response.");
        throw;
    }
    std::rethrow_exception(serviceFailure);
}

// Returns the service's failure instead of throwing it, so that an exception out of this method
// means the refusal could not be read.
std::exception_ptr ErrorHandler::ReadRefusal(ExecutionContext& context, std::exception_ptr refusal) const
{
    const ResponseUnmarshaller& reader = *context.options.responseUnmarshaller;
    WebResponseData& answer = *context.httpResponse;
    const auto body = reader.CreateContext(context.httpResponse, true, true);
    answer.DisposeBody();
    try
    {
        const std::exception_ptr failure = reader.UnmarshallException(*body, std::move(refusal), answer.statusCode);
        // This throw lands in the catch below, as do the failures of the reader itself.
        if (!failure)
            throw InvalidOperationException("A refusal must end as a failure");
        // `service` points into the object that `failure` keeps alive. Other kinds of exception
        // carry no request id or error code to record.
        if (const auto* service = dynamic_cast<const MorvoServiceException*>(Inspect(failure)))
        {
            context.metrics.AddProperty(Metric::MorvoRequestID, service->requestId);
            context.metrics.AddProperty(Metric::MorvoErrorCode, service->errorCode);
        }
        // Refusals are logged unless the setting is Never, while ReadResponse demands Always;
        // logResponse on the client is enough for either.
        if (context.clientConfig.logResponse ||
            MorvoConfigs::Snapshot()->loggingConfig.logResponses != ResponseLoggingOption::Never)
            logger.Error("Received error response: [{0}]", LoggableBody(body->ResponseBody()));
        return failure;
    }
    catch (const std::exception& failure)
    {
        FailAsUnreadable(failure, answer, body->ResponseBody());
    }
}

void Unmarshaller::InvokeSync(ExecutionContext& context)
{
    InvokeInner(context);
    // A suppressed 404 has been read by ErrorHandler already, and its status keeps it from being
    // read again here.
    if (context.httpResponse && context.httpResponse->IsSuccessStatusCode())
        ReadResponse(context, logger, _supportsResponseLogging);
}

void BrotliCompressionHandler::InvokeSync(ExecutionContext& context)
{
    // Has to be set before the inner handlers send the request.
    context.request->headers.Set(WireHeaders::acceptEncoding, "br");
    InvokeInner(context);
    try
    {
        if (context.httpResponse)
            DecodeIfBrotli(*context.httpResponse);
    }
    catch (const IOException& failure)
    {
        // No body text is passed on, because the decoded text could not be had.
        FailAsUnreadable(failure, *context.httpResponse, {});
    }
}
}
