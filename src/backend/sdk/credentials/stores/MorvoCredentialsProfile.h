#pragma once

#include "backend/sdk/credentials/MorvoCredentials.h"
#include "backend/sdk/util/settings/SettingsCollection.h"

#include <memory>

namespace Morvo
{
/// A pair of keys in the encrypted store.
struct MorvoCredentialsProfile
{
    std::string name;
    std::shared_ptr<BasicMorvoCredentials> credentials;

    /// The stored object of a profile of any kind. Throws ArgumentException when there is none.
    static ObjectSettings LoadCredentialsProfile(const std::string& profileName);

    static bool CanCreateFrom(const ObjectSettings& object);
    static bool CanCreateFrom(const std::string& profileName)
    {
        return CanCreateFrom(LoadCredentialsProfile(profileName));
    }

    /// Throws InvalidDataException for a missing key.
    static void Validate(const ObjectSettings& object);
    static void Validate(const std::string& profileName) { Validate(LoadCredentialsProfile(profileName)); }

    static MorvoCredentialsProfile LoadFrom(const ObjectSettings& object);
    static MorvoCredentialsProfile LoadFrom(const std::string& profileName)
    {
        return LoadFrom(LoadCredentialsProfile(profileName));
    }

    /// Makes `object` a profile of these keys.
    static void Store(ObjectSettings& object, const std::string& accessKeyId, const std::string& secretKey);

    // Both give the stored object's unique key.
    static std::string Persist(const std::string& profileName, const std::string& accessKeyId,
                               const std::string& secretKey);
    std::string Persist() const;
};
}
