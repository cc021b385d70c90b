#include "backend/sdk/credentials/metadata/URIBasedRefreshingCredentialHelper.h"

#include "backend/sdk/runtime/Failures.h"
#include "backend/sdk/util/http/HttpOneShot.h"
#include "backend/sdk/util/metadata/ComputeInstanceMetadata.h"
#include "backend/sdk/util/text/Text.h"

#include <fmt/format.h>

namespace Morvo
{
void CheckIsIMDSEnabled()
{
    if (!ComputeInstanceMetadata::IsIMDSEnabled())
        throw MorvoServiceException("Unable to retrieve credentials.");
}

void URIBasedRefreshingCredentialHelper::ValidateResponse(const SecurityBase& response)
{
    if (!EqualsIgnoringCase(response.code, "Success"))
        throw MorvoServiceException(fmt::format(R"(Unable to retrieve credentials. Code = "{0}". Message = "{1}".)",
                                                response.code, response.message));
}

std::string URIBasedRefreshingCredentialHelper::GetContents(const std::string& uri, const ProxyConfig& proxy,
                                                            const HttpHeaders& headers)
{
    try
    {
        return DownloadStringContent(uri, {.proxy = proxy, .headers = headers});
    }
    catch (const std::exception&)
    {
        throw MorvoServiceException("Unable to reach credentials server", std::current_exception());
    }
}

auto URIBasedRefreshingCredentialHelper::StateOf(const SecurityCredentials& answer) -> CredentialsRefreshState
{
    if (answer.accessKeyId.empty() && !answer.code.empty())
        ValidateResponse(answer);
    return {{answer.accessKeyId, answer.secretAccessKey, answer.token}, answer.expiration};
}
}
