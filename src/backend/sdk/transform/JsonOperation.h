#pragma once

#include "backend/sdk/runtime/InvokeOptions.h"
#include "backend/sdk/runtime/WireHeaders.h"
#include "backend/sdk/transform/CollectionUnmarshallers.h"
#include "backend/sdk/transform/ResponseUnmarshaller.h"

namespace Morvo
{
/// The usual operation: it posts a JSON text, and `read` takes the response from the answer, one token at a time.
template<class Response>
InvokeOptions JsonOperation(std::string serviceName, std::string path, std::string body,
                            void (*read)(JsonUnmarshallerContext&, Response&))
{
    struct Reader : JsonResponseUnmarshaller
    {
        decltype(read) readToken;

        std::shared_ptr<MorvoWebServiceResponse> UnmarshallJson(JsonUnmarshallerContext& json) const override
        {
            const auto response = std::make_shared<Response>();
            while (json.Read())
                readToken(json, *response);
            return response;
        }
    };
    const auto reader = std::make_shared<Reader>();
    reader->readToken = read;

    const auto marshall = [=](const MorvoWebServiceRequest& request)
    {
        DefaultRequest wire(request, serviceName);
        wire.resourcePath = path;
        wire.headers.Set(WireHeaders::contentType, "application/json");
        wire.content = body;
        return wire;
    };
    return {marshall, reader};
}
}
