#pragma once

#include "backend/LoopbackServer.h"
#include "backend/sdk/SdkTest.h"
#include "backend/sdk/runtime/MorvoServiceClient.h"
#include "backend/sdk/transform/ResponseUnmarshaller.h"
#include "backend/sdk/transform/SimpleTypeUnmarshallers.h"

#include <deque>

namespace Morvo
{
struct Greeting : MorvoWebServiceResponse
{
    std::optional<std::string> text;
    std::shared_ptr<Stream> body;
};

struct GreetingReader : JsonResponseUnmarshaller
{
    bool streams = false;

    bool HasStreamingProperty() const override { return streams; }

    std::shared_ptr<MorvoWebServiceResponse> UnmarshallJson(JsonUnmarshallerContext& json) const override
    {
        auto greeting = std::make_shared<Greeting>();
        greeting->body = streams ? json.BodyStream() : nullptr;
        while (!streams && json.Read())
            if (json.TestExpression("text", 1))
                greeting->text = StringUnmarshaller::Unmarshall(json);
        return greeting;
    }
};

struct GreetRequest : MorvoWebServiceRequest
{
};

struct GreeterClient : MorvoServiceClient
{
    using MorvoServiceClient::Invoke;
    using MorvoServiceClient::MorvoServiceClient;

    std::future<std::shared_ptr<Greeting>> GreetAsync(const GreetRequest& request, const InvokeOptions& options) const
    {
        return InvokeAsync<Greeting>(*this, request, options);
    }
};

/// A client and a service that answers as the test wants.
class SdkPipeline : public SdkTest
{
protected:
    SdkPipeline()
    {
        config.serviceURL = server.Url();
        options.responseUnmarshaller = reader;
        options.requestMarshaller = [this](const MorvoWebServiceRequest& original)
        {
            DefaultRequest wire(original, "Morvo.Greeter");
            wire.resourcePath = "/greet";
            shape(wire);
            return wire;
        };
    }

    std::shared_ptr<Greeting> Greet(ServiceSetup setup = {})
    {
        return GreeterClient(config, std::move(setup)).Invoke<Greeting>(request, options);
    }

    /// When they are used up, the server greets.
    void Script(std::deque<Reply> replies)
    {
        std::scoped_lock guard(_wireLock);
        _replies = std::move(replies);
        _received.clear();
    }

    std::vector<ReceivedRequest> Received()
    {
        std::scoped_lock guard(_wireLock);
        return _received;
    }

    /// The value of one header in each request.
    std::vector<std::string> Sent(const std::string& header)
    {
        std::vector<std::string> values;
        for (ReceivedRequest& received : Received())
            values.push_back(received.headers[header]);
        return values;
    }

    ClientConfig config{"greeter", "2024-03-05", "1.0"};
    GreetRequest request;
    InvokeOptions options;
    const std::shared_ptr<GreetingReader> reader = std::make_shared<GreetingReader>();
    std::function<void(DefaultRequest&)> shape = [](DefaultRequest&) {};

private:
    Reply Serve(const ReceivedRequest& received)
    {
        std::scoped_lock guard(_wireLock);
        _received.push_back(received);
        if (_replies.empty())
            return {200, R"({"text":"hello","token":"s3cret"})", {{"x-mrvn-RequestId", "r1"}}};
        const Reply reply = _replies.front();
        _replies.pop_front();
        return reply;
    }

    std::mutex _wireLock;
    std::deque<Reply> _replies;
    std::vector<ReceivedRequest> _received;

protected:
    LoopbackServer server{[this](const ReceivedRequest& received) { return Serve(received); }};
};
}
