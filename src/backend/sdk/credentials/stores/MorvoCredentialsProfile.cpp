/*
 * Reads and writes key pairs as profiles in the SDK's profile store. A stored object passes two
 * tests before it becomes a profile: its type must be that of a key profile, and both keys must be
 * there. CanCreateFrom answers with a bool where LoadFrom throws. Writing goes through Store,
 * which fills in the fields that those tests look at, and then registers the object under the
 * profile's name.
 */
#include "backend/sdk/credentials/stores/MorvoCredentialsProfile.h"

#include "backend/sdk/credentials/stores/SdkProfileStore.h"
#include "backend/sdk/util/Failure.h"
#include "backend/sdk/util/log/Logger.h"

namespace Morvo
{
namespace
{
constexpr char keyProfileType[] = "Morvo";
constexpr char accessKeyField[] = "MorvoAccessKey";
constexpr char secretKeyField[] = "MorvoSecretKey";

// An object without a ProfileType counts as a key profile, and case is ignored: "morvo" passes as
// well.
bool IsKeyProfile(const ObjectSettings& object)
{
    return EqualsIgnoringCase(object.GetValueOrDefault("ProfileType", keyProfileType), keyProfileType);
}
}

ObjectSettings MorvoCredentialsProfile::LoadCredentialsProfile(const std::string& profileName)
{
    if (auto object = SdkProfileStore().accounts.TryGetObject(profileName))
        return *std::move(object);
    throw ArgumentException(
        fmt::format("An Morvo credentials or SAML role profile with name '{0}' could not be found.", profileName));
}

bool MorvoCredentialsProfile::CanCreateFrom(const ObjectSettings& object)
{
    // A profile of another kind is an ordinary "no" and isn't logged; one that claims to hold keys
    // but lacks them is.
    if (!IsKeyProfile(object))
        return false;
    try
    {
        Validate(object);
        return true;
    }
    catch (const InvalidDataException&)
    {
        Logger::GetLogger<MorvoCredentialsProfile>().InfoFormat(
            "Profile '{0}' indicates Morvo credential type but does not contain Morvo credential key materials",
            object.GetValueOrDefault(NamedSettingsManager::displayNameKey));
        return false;
    }
}

void MorvoCredentialsProfile::Validate(const ObjectSettings& object)
{
    // A missing field and an empty one are treated alike. The access key is checked first, so its
    // message appears when both are missing.
    if (object.GetValueOrDefault(accessKeyField).empty())
        throw InvalidDataException("Missing or invalid access key value in the profile settings.");
    if (object.GetValueOrDefault(secretKeyField).empty())
        throw InvalidDataException("Missing or invalid secret key value in the profile settings.");
}

MorvoCredentialsProfile MorvoCredentialsProfile::LoadFrom(const ObjectSettings& object)
{
    const std::string name = object.GetValueOrDefault(NamedSettingsManager::displayNameKey);
    if (!IsKeyProfile(object))
        throw ArgumentException(fmt::format("Profile '{0}' does not contain Morvo credential materials", name));
    // This must come before the next line, which dereferences both optional fields without a
    // check.
    Validate(object);
    return {name, std::make_shared<BasicMorvoCredentials>(*object.Get(accessKeyField), *object.Get(secretKeyField))};
}

void MorvoCredentialsProfile::Store(ObjectSettings& object, const std::string& accessKeyId,
                                    const std::string& secretKey)
{
    // Other fields of the object stay as they are. The type is set too, so an object that was a
    // different kind of profile becomes a key profile.
    object.Set("ProfileType", keyProfileType);
    object.Set(accessKeyField, accessKeyId);
    object.Set(secretKeyField, secretKey);
}

std::string MorvoCredentialsProfile::Persist(const std::string& profileName, const std::string& accessKeyId,
                                             const std::string& secretKey)
{
    SdkProfileStore store;
    // Starting from the stored object keeps its further fields: a profile that also has a region
    // still has it after its keys are replaced. An unknown name starts from an empty object.
    ObjectSettings object = store.accounts.TryGetObject(profileName).value_or(ObjectSettings());
    Store(object, accessKeyId, secretKey);
    return store.accounts.RegisterObject(profileName, object);
}

std::string MorvoCredentialsProfile::Persist() const
{
    // A null pointer and credentials that yield no keys both end in the exception below.
    const auto keys = credentials ? credentials->GetCredentials() : std::nullopt;
    if (!keys)
        throw InvalidOperationException("The profile has no keys.");
    return Persist(name, keys->AccessKey(), keys->SecretKey());
}
}
