#include "backend/sdk/runtime/HttpStatus.h"

#include <utility>

namespace Morvo
{
std::string HttpStatusName(int status)
{
    static constexpr std::pair<int, const char*> names[] = {
        {200, "OK"},
        {201, "Created"},
        {202, "Accepted"},
        {204, "NoContent"},
        {301, "Moved"},
        {302, "Redirect"},
        {303, "SeeOther"},
        {304, "NotModified"},
        {307, "TemporaryRedirect"},
        {308, "PermanentRedirect"},
        {400, "BadRequest"},
        {401, "Unauthorized"},
        {403, "Forbidden"},
        {404, "NotFound"},
        {405, "MethodNotAllowed"},
        {408, "RequestTimeout"},
        {409, "Conflict"},
        {410, "Gone"},
        {413, "RequestEntityTooLarge"},
        {415, "UnsupportedMediaType"},
        {421, "MisdirectedRequest"},
        {429, "TooManyRequests"},
        {500, "InternalServerError"},
        {501, "NotImplemented"},
        {502, "BadGateway"},
        {503, "ServiceUnavailable"},
        {504, "GatewayTimeout"},
    };
    for (const auto& [code, name] : names)
        if (code == status)
            return name;
    return std::to_string(status);
}
}
