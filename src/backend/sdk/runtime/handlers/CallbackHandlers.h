#pragma once

#include "backend/sdk/runtime/RuntimePipeline.h"

namespace Morvo
{
/// Calls back on the way in, on the way out, or both.
class CallbackHandler : public PipelineHandler
{
public:
    using Callback = std::function<void(ExecutionContext&)>;

    CallbackHandler(Callback onPreInvoke, Callback onPostInvoke)
        : _onPreInvoke(std::move(onPreInvoke)), _onPostInvoke(std::move(onPostInvoke))
    {
    }

    void InvokeSync(ExecutionContext& context) override
    {
        if (_onPreInvoke)
            _onPreInvoke(context);
        InvokeInner(context);
        if (_onPostInvoke)
            _onPostInvoke(context);
    }

private:
    const Callback _onPreInvoke;
    const Callback _onPostInvoke;
};

/// Calls back for a failure, and swallows it when the answer is false.
class ErrorCallbackHandler : public PipelineHandler
{
public:
    using Callback = std::function<bool(ExecutionContext&, const std::exception&)>;

    explicit ErrorCallbackHandler(Callback onError) : _onError(std::move(onError)) {}

    void InvokeSync(ExecutionContext& context) override
    {
        try
        {
            InvokeInner(context);
        }
        catch (const std::exception& failure)
        {
            if (_onError(context, failure))
                throw;
        }
    }

private:
    const Callback _onError;
};
}
