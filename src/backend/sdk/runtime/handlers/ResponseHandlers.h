#pragma once

#include "backend/sdk/runtime/RuntimePipeline.h"

namespace Morvo
{
// The handlers that make sense of the answer.

/// Turns an answer that is no success into the service's failure.
class ErrorHandler : public PipelineHandler
{
public:
    void InvokeSync(ExecutionContext& context) override;

private:
    void Note(ExecutionContext& context, const std::exception& failure) const;
    void HandleRefusal(ExecutionContext& context, std::exception_ptr refusal) const;
    std::exception_ptr ReadRefusal(ExecutionContext& context, std::exception_ptr refusal) const;
};

/// Turns a successful answer into the operation's response.
class Unmarshaller : public PipelineHandler
{
public:
    explicit Unmarshaller(bool supportsResponseLogging) : _supportsResponseLogging(supportsResponseLogging) {}

    void InvokeSync(ExecutionContext& context) override;

private:
    const bool _supportsResponseLogging;
};

/// Asks for Brotli, and decodes an answer that comes so.
class BrotliCompressionHandler : public PipelineHandler
{
public:
    void InvokeSync(ExecutionContext& context) override;
};
}
