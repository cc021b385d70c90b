#pragma once

#include "backend/sdk/runtime/HttpMessage.h"

namespace Morvo
{
/// An HTTP answer as the handlers and readers see it.
class WebResponseData
{
public:
    explicit WebResponseData(HttpResponse answer);

    const int statusCode;
    const HttpHeaders headers;

    bool IsSuccessStatusCode() const { return Is2xx(statusCode); }
    /// Without its parameters; empty when there is none.
    std::string ContentType() const;
    /// 0 when the answer doesn't tell.
    std::int64_t ContentLength() const;

    /// From the beginning each time, unless the body is still arriving.
    std::shared_ptr<Stream> OpenResponse() const;

    /// From now on the body is what `transform`'s stream gives.
    void TransformContent(const std::function<std::shared_ptr<Stream>(std::shared_ptr<Stream>)>& transform);

    /// Status and headers stay, and so do streams that have been opened.
    void DisposeBody();

private:
    std::optional<std::string> _body;
    std::shared_ptr<Stream> _arriving;
};
}
