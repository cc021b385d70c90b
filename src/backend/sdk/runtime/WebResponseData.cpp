/*
 * Holds an answer's status and headers for good and its body until DisposeBody. The body is either
 * a complete string or a stream still arriving, and the stream wins when there is one.
 */
#include "backend/sdk/runtime/WebResponseData.h"

#include "backend/sdk/runtime/WireHeaders.h"
#include "backend/sdk/util/text/Text.h"

namespace Morvo
{
WebResponseData::WebResponseData(HttpResponse answer)
    : statusCode(answer.status), headers(std::move(answer.headers)), _body(std::move(answer.body)),
      _arriving(std::move(answer.bodyStream))
{
}

std::string WebResponseData::ContentType() const
{
    // "text/xml; charset=utf-8" gives "text/xml".
    return std::string(Trim(Split(headers.Get(WireHeaders::contentType), ';').front()));
}

std::int64_t WebResponseData::ContentLength() const
{
    // A length that can't be parsed counts as 0 too.
    return TryParseNumber<std::int64_t>(headers.Get(WireHeaders::contentLength)).value_or(0);
}

std::shared_ptr<Stream> WebResponseData::OpenResponse() const
{
    if (!_body)
        throw ObjectDisposedException("HttpWebResponseBody");
    return _arriving ? _arriving : GenerateMemoryStreamFromString(*_body);
}

void WebResponseData::TransformContent(const std::function<std::shared_ptr<Stream>(std::shared_ptr<Stream>)>& transform)
{
    if (_arriving)
    {
        // Only wraps the stream; nothing is read until a reader asks.
        _arriving = transform(_arriving);
        return;
    }
    const auto original = OpenResponse();
    // The body must keep a value here, or OpenResponse would take it for disposed.
    _body = ""; // what stays when the transform fails
    _body = transform(original)->ReadToEnd();
}

void WebResponseData::DisposeBody()
{
    _body.reset();
    _arriving = nullptr;
}
}
