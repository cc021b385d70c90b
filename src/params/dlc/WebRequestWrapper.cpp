#include "params/dlc/WebRequestWrapper.h"

#include "backend/sdk/runtime/HttpMessage.h"
#include "engine/core/CallThreads.h"
#include "engine/core/Task.h"

namespace
{
void Complete(DLCOperation<WebResponse>& operation, const std::string& url, const Task<Morvo::HttpResponse>& answer)
{
    WebResponse response{.RequestURL = url, .FinalURL = url, .Text = {}, .Status = 0, .Error = {}};
    try
    {
        const Morvo::HttpResponse received = answer.Result();
        response.Status = received.status;
        response.Text = received.body;
        if (received.status >= 400)
            response.Error = fmt::format("The server answered {}", received.status);
    }
    catch (const std::exception& failure)
    {
        response.Error = failure.what();
    }
    operation.SetStatus(response.Error.empty() ? DLCOperationStatus::Success : DLCOperationStatus::Failed);
    operation.SetErrorMessage(response.Error);
    operation.SetResult(std::move(response));
    operation.MarkOperationAsComplete();
}
}

std::shared_ptr<DLCOperation<WebResponse>> WebRequestWrapper::ExecuteRequest(const std::string& url)
{
    auto operation = std::make_shared<DLCOperation<WebResponse>>();
    operation->SetStatus(DLCOperationStatus::InProgress);

    const Task<Morvo::HttpResponse> answer;
    CallThreads::Run({},
                     [url, answer](std::stop_token stop)
                     {
                         Morvo::HttpRequest request;
                         request.method = "GET";
                         request.url = url;
                         answer.Run([&] { return Morvo::SendOverNetwork(request, stop); });
                     });
    answer.Then([operation, url](const Task<Morvo::HttpResponse>& done) { Complete(*operation, url, done); });
    return operation;
}
