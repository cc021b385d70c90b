#pragma once

#include "params/dlc/IWebRequest.h"

/// Fetches over the network, without holding up the game.
class WebRequestWrapper : public IWebRequest
{
public:
    std::shared_ptr<DLCOperation<WebResponse>> ExecuteRequest(WebRequestMethod method, const std::string& url) override;
};
