#pragma once

#include "backend/sdk/runtime/RuntimePipeline.h"

namespace Morvo
{
// The handlers that make the wire request and say who is asking.

/// Turns the operation's request into the wire's, once for all attempts.
class Marshaller : public PipelineHandler
{
public:
    void InvokeSync(ExecutionContext& context) override;
};

/// Fetches the keys of this attempt.
class CredentialsRetriever : public PipelineHandler
{
public:
    explicit CredentialsRetriever(std::shared_ptr<MorvoCredentials> credentials) : _credentials(std::move(credentials))
    {
    }

    void InvokeSync(ExecutionContext& context) override;

private:
    const std::shared_ptr<MorvoCredentials> _credentials;
};

/// Signs with the request's own signer, else with the client's.
class Signer : public PipelineHandler
{
public:
    void InvokeSync(ExecutionContext& context) override;
};

/// Adds the label that MorvoConfigs has at this moment.
class LabelConfigHandler : public PipelineHandler
{
public:
    void InvokeSync(ExecutionContext& context) override;
};
}
