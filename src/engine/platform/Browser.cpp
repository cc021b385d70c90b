/*
 * Hands links to the desktop, or to the opener where one is set; failures are only logged.
 */
#include "engine/platform/Browser.h"

#include "engine/core/Log.h"
#include "engine/core/UrlText.h"

#include <SDL.h>

namespace
{
void OpenLink(const std::string& link)
{
    if (Browser::opener)
        Browser::opener(link);
    else if (SDL_OpenURL(link.c_str()) != 0)
        Log::Error("{} could not be opened: {}", link.substr(0, link.find('?')), SDL_GetError());
}
}

void Browser::Open(const std::string& address)
{
    if (!address.starts_with("https://"))
        return Log::Error("'{}' is no page that could be opened.", address);
    OpenLink(address);
}

void Browser::WriteMail(const std::string& to, const std::string& subject, const std::string& body)
{
    // Encoded, or an "&" in the text would end its field.
    OpenLink(fmt::format("mailto:{}?subject={}{}", to, PercentEncoded(subject),
                         body.empty() ? "" : "&body=" + PercentEncoded(body)));
}
