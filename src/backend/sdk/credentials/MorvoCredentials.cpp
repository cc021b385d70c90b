/*
 * Checks keys as they are taken in. An ImmutableCredentials can't be built without both keys, and
 * the providers add their own rules to that: one takes an empty access key for no keys at all,
 * another insists on a token.
 */
#include "backend/sdk/credentials/MorvoCredentials.h"

#include "backend/sdk/util/Failure.h"
#include "backend/sdk/util/caches/Hashing.h"

namespace Morvo
{
ImmutableCredentials::ImmutableCredentials(std::string accessKey, std::string secretKey, std::string token)
    : _accessKey(std::move(accessKey)), _secretKey(std::move(secretKey)), _token(std::move(token))
{
    if (_accessKey.empty())
        throw ArgumentNullException("morvoAccessKeyId");
    if (_secretKey.empty())
        throw ArgumentNullException("morvoSecretAccessKey");
}

// Covers the same three fields as operator==, so equal credentials hash alike.
std::uint32_t ImmutableCredentials::GetHashCode() const
{
    return Hashing::Hash(_accessKey, _secretKey, _token);
}

std::future<std::optional<ImmutableCredentials>> MorvoCredentials::GetCredentialsAsync()
{
    std::packaged_task task([this] { return GetCredentials(); });
    // Runs here on the caller's thread, so the future is ready when returned; a failure is kept in
    // it rather than thrown.
    task();
    return task.get_future();
}

BasicMorvoCredentials::BasicMorvoCredentials(std::string accessKey, std::string secretKey)
{
    // An access key with an empty secret still throws.
    if (!accessKey.empty())
        _credentials.emplace(std::move(accessKey), std::move(secretKey));
}

SessionMorvoCredentials::SessionMorvoCredentials(std::string accessKey, std::string secretKey, std::string token)
    : _lastCredentials(std::move(accessKey), std::move(secretKey), std::move(token))
{
    if (!_lastCredentials.UseToken())
        throw ArgumentNullException("token");
}

std::optional<ImmutableCredentials> AnonymousMorvoCredentials::GetCredentials()
{
    throw NotSupportedException("AnonymousMorvoCredentials do not support this operation");
}
}
