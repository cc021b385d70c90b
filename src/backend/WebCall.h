#pragma once

#include "engine/core/JsonReader.h"
#include "engine/core/Task.h"

#include <string>

/// One request to somebody who isn't the game's backend. It holds up no frame and is never repeated.
struct WebCall
{
    struct Answer
    {
        int status = 0; // 0: none came, and the body says why
        std::string body;

        bool IsSuccess() const { return status >= 200 && status < 300; }
    };

    std::string method = "GET";
    std::string url;
    int timeoutSeconds = 100;
    std::string form = {}; // the body, encoded

    /// A POST of these fields in their order. Each is a text or none.
    static WebCall Form(std::string url, const Json& fields);
    /// A host is spoken to by HTTPS, unless its setting names another scheme.
    static std::string Address(const std::string& host, std::string_view path);

    /// False while the device is on no network, unless the call stays on the device.
    bool IsNetworkReachable() const;
    /// The task never fails.
    Task<Answer> Send() const;
};
