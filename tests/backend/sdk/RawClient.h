/*
 * Lets a test write the wire request by hand and still go through MorvoServiceClient's Invoke.
 * Send turns the test's callback into a marshaller and pairs it with a Reader, which passes the
 * body on as a stream without parsing it. ConfigFor supplies settings that name a service but no
 * credentials.
 */
#pragma once

#include "backend/sdk/runtime/MorvoServiceClient.h"
#include "backend/sdk/transform/ResponseUnmarshaller.h"

namespace Morvo
{
/// A client that sends whatever a test makes of the wire request, and hands out the answer's body as it arrives.
class RawClient : public MorvoServiceClient
{
public:
    using MorvoServiceClient::MorvoServiceClient;

    static ClientConfig ConfigFor(const std::string& url)
    {
        ClientConfig config("pantry", "2024-03-05", "1.0");
        config.serviceURL = url;
        config.authenticationServiceName = "pantry";
        return config;
    }

    std::shared_ptr<Stream> Send(const std::function<void(DefaultRequest&)>& fill, std::stop_token stop = {}) const
    {
        const auto marshall = [&](const MorvoWebServiceRequest& request)
        {
            DefaultRequest wire(request, "Pantry");
            fill(wire);
            return wire;
        };
        // The lambda holds fill by reference, which is enough because Invoke has used it by the
        // time it returns the answer.
        return Invoke<Answer>(MorvoWebServiceRequest(), {marshall, std::make_shared<Reader>()}, stop)->body;
    }

private:
    struct Answer : MorvoWebServiceResponse
    {
        std::shared_ptr<Stream> body;
    };

    struct Reader : JsonResponseUnmarshaller
    {
        bool HasStreamingProperty() const override { return true; }
        std::shared_ptr<MorvoWebServiceResponse> UnmarshallJson(JsonUnmarshallerContext& json) const override
        {
            const auto answer = std::make_shared<Answer>();
            // The shared pointer keeps the stream alive after the Answer that carried it is gone.
            answer->body = json.BodyStream();
            return answer;
        }
    };
};
}
