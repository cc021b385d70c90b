/*
 * Runs a fetch through CallThreads and hands its answer over as a DLCOperation, which the caller
 * can wait for with OnCompleted.
 */
#include "params/dlc/WebRequestWrapper.h"

#include "engine/core/CallThreads.h"
#include "engine/core/Task.h"
#include "params/dlc/remote/ContentHost.h"

std::shared_ptr<DLCOperation<WebResponse>> WebRequestWrapper::ExecuteRequest(WebRequestMethod method,
                                                                             const std::string& url)
{
    if (method != WebRequestMethod::Get)
        throw std::logic_error(fmt::format("Method [{}] not implemented", EnumName(method)));
    auto operation = std::make_shared<DLCOperation<WebResponse>>();
    operation->SetStatus(DLCOperationStatus::InProgress);

    const Task<WebResponse> answer;
    // url is captured by value because the fetch may outlast this call and the caller's string.
    CallThreads::Run({}, [url, answer](std::stop_token stop) { answer.Complete(ContentHost::Get(url, {}, stop)); });
    answer.Then(
        [operation](const Task<WebResponse>& done)
        {
            WebResponse response = done.Result();
            // Error alone decides here, not the Status number; the response is handed on after a
            // failure as well.
            operation->SetStatus(response.Error.empty() ? DLCOperationStatus::Success : DLCOperationStatus::Failed);
            // Copied before the response is moved away in the next step.
            operation->SetErrorMessage(response.Error);
            operation->SetResult(std::move(response));
            operation->MarkOperationAsComplete();
        });
    return operation;
}
