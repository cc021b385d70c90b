/*
 * Ends the chain: turns the context's request into an HttpRequest, hands it to the configured
 * transport and leaves the answer in the context, or throws for a failed status. It calls no inner
 * handler, so it has to be the innermost. The endpoint must be set before it runs. A body goes out
 * as a string or as a stream, which may be wrapped to report progress and to sign its chunks.
 */
#include "backend/sdk/runtime/handlers/HttpHandler.h"

#include "backend/sdk/runtime/Failures.h"
#include "backend/sdk/runtime/HttpClient.h"
#include "backend/sdk/runtime/MorvoServiceClient.h"
#include "backend/sdk/runtime/WireHeaders.h"
#include "backend/sdk/transform/ResponseUnmarshaller.h"
#include "backend/sdk/util/streams/ChunkedUploadWrapperStream.h"

namespace Morvo
{
namespace
{
constexpr const char* contentHeaders[] = {"Content-Length",   "Content-Type",        "Content-Range", "Content-MD5",
                                          "Content-Encoding", "Content-Disposition", "Expires"};

/// Tells a request's callback how much has been read: at intervals, and at the end.
class ProgressStream : public WrapperStream
{
public:
    ProgressStream(std::shared_ptr<Stream> baseStream, std::optional<std::int64_t> total,
                   const ExecutionContext& context)
        : WrapperStream(std::move(baseStream)), _total(total), _client(context.client),
          _callback(context.originalRequest.streamUploadProgressCallback)
    {
    }

    std::size_t Read(std::span<char> buffer) override
    {
        const std::size_t count = baseStream->Read(buffer);
        _transferred += std::int64_t(count);
        const std::int64_t increment = _transferred - _reported;
        // With an interval of 100 and a total of 150, reads of 60, 60 and 30 bytes report nothing,
        // then 120, then 30. The closing read of 0 bytes reports nothing more, as no increment is
        // left. With an unknown total, that read delivers the last report.
        if (increment > 0 &&
            (increment >= _client.Config().progressUpdateInterval || count == 0 || _transferred == _total))
        {
            _reported = _transferred;
            _callback(_client, {increment, _transferred, _total.value_or(-1)});
        }
        return count;
    }

    std::optional<std::int64_t> Length() const override { return _total; }

private:
    const std::optional<std::int64_t> _total;
    // The client and the callback are held by value, so the stream doesn't depend on the context
    // while it is read.
    const MorvoServiceClient _client;
    const decltype(MorvoWebServiceRequest::streamUploadProgressCallback) _callback;
    std::int64_t _transferred = 0;
    std::int64_t _reported = 0;
};

void WriteContentToRequestBody(ExecutionContext& context, HttpRequest& http)
{
    DefaultRequest& request = *context.request;
    // Parameters also become the body when the request has neither content nor a stream. The flag
    // stays set for them, so another attempt encodes the parameters afresh instead of sending the
    // content that this one stored.
    if (request.setContentFromParameters || (!request.content && !request.ContentStream()))
    {
        request.content = request.useQueryString ? "" : GetParametersAsString(request.parameters);
        request.setContentFromParameters = !request.useQueryString;
    }

    // Chunks can be signed only with a signer's result to start from; without one the body goes
    // out as it is.
    const bool signsChunks = request.useChunkEncoding && request.morvo4SignerResult;
    // Content that is complete goes out as a string, without a stream, so the progress callback
    // isn't called for it.
    if (request.content && !signsChunks)
    {
        http.body = *request.content;
        http.headers.Set(WireHeaders::contentLength, std::to_string(http.body.size()));
        return context.metrics.AddProperty(Metric::RequestSize, std::to_string(http.body.size()));
    }

    http.bodyStream = request.content ? GenerateMemoryStreamFromString(*request.content) : request.ContentStream();
    auto length = request.content ? http.bodyStream->Length() : request.ContentStreamLength();
    // Wrapped before the chunk signing, so progress and total count the caller's bytes and not the
    // signatures added around them.
    if (context.originalRequest.streamUploadProgressCallback)
        http.bodyStream = std::make_shared<ProgressStream>(http.bodyStream, length, context);
    if (signsChunks)
    {
        http.bodyStream = std::make_shared<ChunkedUploadWrapperStream>(http.bodyStream, context.clientConfig.bufferSize,
                                                                       request.morvo4SignerResult);
        // The signatures make the body longer than the content, and the header has to state what
        // is really sent.
        if (length)
            length = ChunkedUploadWrapperStream::ComputeChunkedContentLength(*length);
    }

    // HTTP doesn't let a message have both a chunked transfer encoding and a Content-Length.
    // Without that encoding, a stream of unknown length gets no length from here.
    if (EqualsIgnoringCase(http.headers.Get(WireHeaders::transferEncoding), "chunked"))
        http.headers.Remove(WireHeaders::contentLength);
    else if (length)
        http.headers.Add(WireHeaders::contentLength, std::to_string(*length));
}
}

void HttpHandler::InvokeSync(ExecutionContext& context)
{
    const ClientConfig& config = context.clientConfig;
    context.metrics.AddProperty(Metric::ServiceName, context.request->serviceName);
    context.metrics.AddProperty(Metric::ServiceEndpoint, context.request->endpoint->AbsoluteUri());
    context.metrics.AddProperty(Metric::MethodName, context.request->requestName);

    HttpRequest http = CreateWebRequest(context);
    // Starts after the request is built, so that work isn't counted. The timing stops when the
    // method is left, also by an exception.
    const auto timing = context.metrics.StartEvent(Metric::HttpRequestTime);
    const auto answer = std::make_shared<WebResponseData>(
        config.allowAutoRedirect ? SendFollowingRedirects(config.transport, std::move(http), context.cancellationToken)
                                 : config.transport(http, context.cancellationToken));
    // When redirects aren't followed, a 3xx answer is a result for the outer handlers, who can
    // read its Location. When they are, a 3xx that still comes back is a failure, just like a 404.
    if (!answer->IsSuccessStatusCode() && (config.allowAutoRedirect || !Is3xx(answer->statusCode)))
        throw HttpErrorResponseException(
            answer, fmt::format("The server answered {} {}", answer->statusCode, HttpStatusName(answer->statusCode)));
    context.httpResponse = answer;
}

HttpRequest HttpHandler::CreateWebRequest(ExecutionContext& context) const
{
    const ClientConfig& config = context.clientConfig;
    const DefaultRequest& request = *context.request;
    HttpRequest http;
    http.method = ToUpper(request.httpMethod);
    http.url = request.ComposeUrl();
    // A copy: the length set or the headers removed below don't change the request's own headers,
    // which another attempt starts from.
    http.headers = request.headers;
    http.expect100Continue = context.originalRequest.Expect100Continue();
    http.streamsAnswer = true;
    http.timesStream = !context.options.responseUnmarshaller->HasStreamingProperty();
    // A time that the configuration leaves open keeps the HttpRequest's own default.
    http.timeout = config.Timeout().value_or(http.timeout);
    http.readWriteTimeout = config.ReadWriteTimeout().value_or(http.readWriteTimeout);
    http.proxy = config.GetWebProxy();
    // Without a shared set of clients, each request gets a new one of its own.
    http.client = _clients ? _clients->GetNextClient() : std::make_shared<HttpClient>(config.maxConnectionsPerServer);

    if (request.MayContainRequestBody())
        WriteContentToRequestBody(context, http);
    else
        for (const char* name : contentHeaders)
            http.headers.Remove(name);
    return http;
}
}
