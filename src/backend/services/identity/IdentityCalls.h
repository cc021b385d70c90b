#pragma once

#include "backend/services/identity/MorvoUserIDClient.h"
#include "backend/services/identity/MorvoUtil.h"
#include "backend/services/identity/UserIDService.h"

// How the UserIDService calls the identity service and hears from it.
namespace UserIdentity
{
/// Each call has a client of its own, since the identity may have changed.
inline MorvoUserIDClient GetClient()
{
    MorvoUserIDConfig config;
    config.retryMode = RequestRetryMode::Standard;
    config.SetTimeout(std::chrono::seconds(30));
    return MorvoUserIDClient(config);
}

/// Goes on with `next` on the main thread when a call has ended, unless the service is gone by then.
template<class Response, class Next>
auto Await(Ref<UserIDService> service, const Task<Response>& call, Next next)
{
    using Result = std::invoke_result_t<Next, const Task<Response>&>;
    Task<std::conditional_t<std::is_void_v<Result>, Nothing, Result>> done;
    call.Then([=](const Task<Response>& ended)
              { service ? done.Run([&] { return next(ended); }) : void(done.Cancel()); });
    return done;
}

/// The response of an ended call, or none after its failure was logged.
template<class Response>
std::optional<Response> ResponseOf(std::string_view name, const Task<Response>& call, bool mayBeOffline = true)
{
    try
    {
        Response response = call.Result();
        if (MorvoUtil::IsHttpStatusCode2xx(response))
            return response;
        MorvoUtil::LogResponseError(name, &response, nullptr);
    }
    catch (const std::exception& failure)
    {
        const bool isHarmless = mayBeOffline && MorvoUtil::IsExceptionRelatedToInternetConnectivity(failure);
        (isHarmless ? MorvoUtil::LogResponseWarning : MorvoUtil::LogResponseError)(name, nullptr, &failure);
    }
    return {};
}

/// For `return Refuse(...)` in an operation that is not even tried.
inline Task<bool> Refuse(const std::string& reason)
{
    Log::Error("{}", reason);
    return Task<bool>::Done(false);
}
}
