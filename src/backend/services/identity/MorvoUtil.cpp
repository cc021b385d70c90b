/*
 * Judges how a backend call ended and puts it into one line for the log. ResponseOf picks the
 * warning or the error variant; both share the same formatting.
 */
#include "backend/services/identity/MorvoUtil.h"

#include "engine/core/Log.h"

bool MorvoUtil::IsHttpStatusCode2xx(const MorvoWebServiceResponse& response)
{
    return response.Is2xxStatus();
}

bool MorvoUtil::IsExceptionRelatedToInternetConnectivity(const std::exception& failure)
{
    // The pointer form of dynamic_cast gives null for another type instead of throwing, and the
    // pointer then converts to bool. Classes derived from HttpRequestException count as well.
    return dynamic_cast<const HttpRequestException*>(&failure);
}

std::string MorvoUtil::FormatMorvoRequestResponse(std::string_view name, const MorvoWebServiceResponse* response,
                                                  const std::exception* failure)
{
    // With neither a response nor a failure the bare name is returned; with both, the status comes
    // before the error.
    std::string text(name);
    if (response)
        text += fmt::format(" [{} {}]", response->httpStatusCode, HttpStatusName(response->httpStatusCode));
    if (failure)
        text += fmt::format(" [Error: {}: {}]", FailureName(*failure), failure->what());
    return text;
}

void MorvoUtil::LogResponseWarning(std::string_view name, const MorvoWebServiceResponse* response,
                                   const std::exception* failure)
{
    Log::Warning("{}", FormatMorvoRequestResponse(name, response, failure));
}

void MorvoUtil::LogResponseError(std::string_view name, const MorvoWebServiceResponse* response,
                                 const std::exception* failure)
{
    Log::Error("{}", FormatMorvoRequestResponse(name, response, failure));
}
