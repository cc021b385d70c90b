#include "engine/platform/Browser.h"

#include "engine/core/Log.h"

#include <SDL.h>

void Browser::Open(const std::string& address)
{
    if (!address.starts_with("https://"))
        return Log::Error("'{}' is no page that could be opened.", address);
    if (SDL_OpenURL(address.c_str()) != 0)
        Log::Error("{} could not be opened: {}", address, SDL_GetError());
}
