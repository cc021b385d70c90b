#pragma once

#include "params/dlc/DLCOperation.h"

#include <memory>
#include <string>

enum class WebRequestMethod
{
    Get
};
DESCRIBE_ENUM(WebRequestMethod, Get)

struct WebResponse
{
    std::string RequestURL; // as it was asked for
    std::string FinalURL;   // what answered in the end, after redirects
    std::string Text;
    int Status = 0; // 0 when no answer came
    std::string Error;
};

/// Asks a content host for small files.
class IWebRequest
{
public:
    virtual ~IWebRequest() = default;

    virtual std::shared_ptr<DLCOperation<WebResponse>> ExecuteRequest(WebRequestMethod method,
                                                                      const std::string& url) = 0;
};
