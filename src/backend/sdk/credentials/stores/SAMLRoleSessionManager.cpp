/*
 * Saves the credentials of a SAML sign-in as JSON text, in one field of an object named after the
 * session, and reads them back while they are still valid. On reading, an exception is logged and
 * becomes an empty result, so the caller sees no difference between a missing, an expired and a
 * damaged session. On writing, failures reach the caller.
 */
#include "backend/sdk/credentials/stores/SAMLRoleSessionManager.h"

#include "backend/sdk/util/log/Logger.h"
#include "backend/sdk/util/text/JsonDocument.h"

namespace Morvo
{
namespace
{
// Reading and writing share these two names; after a change, sessions saved earlier would no
// longer be found.
constexpr char roleSessions[] = "RoleSessions";
constexpr char roleSessionField[] = "RoleSession";

std::optional<SAMLImmutableCredentials> DecodeRoleSession(const std::string& text)
{
    const Logger logger = Logger::GetLogger<SAMLImmutableCredentials>();
    try
    {
        const JsonDocument json = ParseJsonObject(text);
        // Compares with the corrected time rather than the device's own. A session that ends at
        // this very instant counts as expired; it is skipped but not removed from the store.
        if (const Instant expires = InstantMember(json, "Expires"); expires > CorrectedUtcNow())
            return SAMLImmutableCredentials{
                {TextMember(json, "AccessKey"), TextMember(json, "SecretKey"), TextMember(json, "Token")},
                expires,
                TextMember(json, "Subject")};
        logger.InfoFormat("Skipping serialized credentials due to expiry.");
    }
    catch (const std::exception& failure)
    {
        logger.Error(failure, "Error during deserialization");
    }
    return {};
}
}

std::optional<SAMLImmutableCredentials>
SAMLRoleSessionManager::TryGetRoleSession(const std::string& roleSessionName) const
{
    try
    {
        const auto text = _store->GetSettings(roleSessions)[roleSessionName].Get(roleSessionField);
        return text ? DecodeRoleSession(*text) : std::nullopt;
    }
    catch (const std::exception& failure)
    {
        // Catches failures of the store itself; those of the JSON text have already been handled
        // in DecodeRoleSession.
        Logger::GetLogger<SAMLRoleSessionManager>().Error(failure, "Unable to load SAML role session '{0}'.",
                                                          roleSessionName);
        return {};
    }
}

void SAMLRoleSessionManager::RegisterRoleSession(const std::string& roleSessionName,
                                                 const SAMLImmutableCredentials& credentials)
{
    // Takes the ten characters of the date and the eight of the time, replacing the separator at
    // index 10 with a space. What follows index 18, such as a fraction of a second, is dropped, so
    // a session may be read back as ending slightly early, but not late.
    const std::string time = FormatISO8601(credentials.expires);
    const JsonDocument json = {{"AccessKey", credentials.AccessKey()},
                               {"SecretKey", credentials.SecretKey()},
                               {"Token", credentials.Token()},
                               {"Expires", time.substr(0, 10) + " " + time.substr(11, 8) + "Z"},
                               {"Subject", credentials.subject}};
    _store->Change(roleSessions, [&](SettingsCollection& sessions)
                   { sessions.NewObjectSettings(roleSessionName).Set(roleSessionField, json.dump()); });
}
}
