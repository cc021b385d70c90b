#pragma once

#include "backend/services/SdkNames.h"

/// How a backend call ended, for the log.
class MorvoUtil
{
public:
    static bool IsHttpStatusCode2xx(const MorvoWebServiceResponse& response);

    /// Whether no answer came at all.
    static bool IsExceptionRelatedToInternetConnectivity(const std::exception& failure);

    /// "LoginRequestAsync [404 NotFound]", "LoginRequestAsync [Error: HttpRequestException: …]"; both parts may be
    /// none.
    static std::string FormatMorvoRequestResponse(std::string_view name, const MorvoWebServiceResponse* response,
                                                  const std::exception* failure);
    static void LogResponseWarning(std::string_view name, const MorvoWebServiceResponse* response,
                                   const std::exception* failure);
    static void LogResponseError(std::string_view name, const MorvoWebServiceResponse* response,
                                 const std::exception* failure);
};
