/*
 * Shows the smallest useful client and a handler that changes each attempt. Greet sends a fixed
 * JSON body and lets ReadGreeting fill the Greeting.
 */
#pragma once

#include "backend/sdk/runtime/MorvoServiceClient.h"
#include "backend/sdk/runtime/RuntimePipeline.h"
#include "backend/sdk/transform/JsonOperation.h"

/// The client and the handler that the SDK's README shows.
namespace Morvo::ReadmeSamples
{
struct Greeting : MorvoWebServiceResponse
{
    // Stays empty when the answer has no "text".
    std::optional<std::string> text;
};

inline void ReadGreeting(JsonUnmarshallerContext& json, Greeting& greeting)
{
    if (json.TestExpression("text", 1))
        greeting.text = StringUnmarshaller::Unmarshall(json);
}

struct Greeter : MorvoServiceClient
{
    explicit Greeter(ServiceSetup setup = {})
        : MorvoServiceClient(ClientConfig("greeter", "2024-03-05", "1.0"), std::move(setup))
    {
    }
    auto Greet() const { return Invoke<Greeting>({}, JsonOperation("Greeter", "/greet", "{}", ReadGreeting)); }
};

struct AttemptHeader : PipelineHandler
{
    void InvokeSync(ExecutionContext& context) override
    {
        // The count of retries starts at zero, so the first attempt says 1 and the second says 2.
        context.request->headers.Set("X-Attempt", std::to_string(context.retries + 1));
        // A signature from the attempt before would not cover the new header value, so the request
        // must be signed again further in.
        context.isSigned = false;
        InvokeInner(context);
    }
};
}
