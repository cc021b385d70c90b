#pragma once

#include <string>

namespace Morvo
{
/// The endpoint isn't the right one for this request, or no longer.
inline constexpr int invalidEndpointStatus = 421;

constexpr bool Is2xx(int status)
{
    return status >= 200 && status < 300;
}
constexpr bool Is3xx(int status)
{
    return status >= 300 && status < 400;
}
constexpr bool Is4xx(int status)
{
    return status >= 400 && status < 500;
}
constexpr bool Is5xx(int status)
{
    return status >= 500;
}

/// "NotFound" for 404; the number itself when it has no name.
std::string HttpStatusName(int status);
}
