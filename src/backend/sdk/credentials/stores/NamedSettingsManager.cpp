/*
 * Keeps named objects of one settings type in the encrypted store. Callers use display names,
 * compared without regard to case, while the collection is indexed by unique keys; KeyOfObject
 * translates between them. Reading methods work on what GetSettings returns, and changing ones do
 * their lookup and edit inside a single Change callback. MakeRoomForObject holds the checks that
 * renaming and copying share, so that the target name is free before it is given out.
 */
#include "backend/sdk/credentials/stores/NamedSettingsManager.h"

#include "backend/sdk/runtime/Failures.h"
#include "backend/sdk/util/settings/UserCrypto.h"
#include "backend/sdk/util/text/Text.h"

namespace Morvo
{
namespace
{
// Objects without a display name are skipped. The key is returned as a copy, so it stays usable
// after the collection changes.
std::optional<std::string> KeyOfObject(const SettingsCollection& objects, const std::string& displayName)
{
    for (const auto& [key, object] : objects)
        if (const auto name = object.Get(NamedSettingsManager::displayNameKey);
            name && EqualsIgnoringCase(*name, displayName))
            return key;
    return {};
}

void RequireDisplayName(const std::string& displayName)
{
    if (displayName.empty())
        throw ArgumentException("displayName cannot be null or empty.", "displayName");
}

/// The object named `from`; no other has the name `to` afterwards.
ObjectSettings& MakeRoomForObject(SettingsCollection& objects, const std::string& from, const std::string& to,
                                  bool force)
{
    RequireDisplayName(to);
    // Both keys are looked up before anything is removed, so an unknown source throws while the
    // object named `to` is still there.
    const auto source = KeyOfObject(objects, from), taken = KeyOfObject(objects, to);
    if (!source)
        throw ArgumentException("There is no object named " + from + ".", "from");
    // When just the case differs, as from "dev" to "DEV", both names lead to the same key. Without
    // the second test, a forced rename would remove the very object it is to rename.
    if (taken && taken != source)
    {
        if (!force)
            throw ArgumentException("There is an object named " + to + " already.", "to");
        objects.Remove(*taken);
    }
    return objects[*source];
}
}

std::shared_ptr<IPersistenceManager> OpenEncryptedStore()
{
    if (!UserCrypto::IsUserCryptAvailable())
        throw MorvoClientException(
            "The encrypted store is not available.  This may be due to use of a non-Windows operating system or "
            "Windows Nano Server, or the current user account may not have its profile loaded.");
    return PersistenceManager::Instance();
}

bool NamedSettingsManager::IsAvailable()
{
    return UserCrypto::IsUserCryptAvailable();
}

NamedSettingsManager::NamedSettingsManager(std::string settingsType)
    : _settingsType(std::move(settingsType)), _store(OpenEncryptedStore())
{
}

std::optional<ObjectSettings> NamedSettingsManager::TryGetObject(const std::string& displayName) const
{
    // The result is copied out of this local collection and so outlives it.
    SettingsCollection objects = _store->GetSettings(_settingsType);
    const auto key = KeyOfObject(objects, displayName);
    return key ? std::optional(objects[*key]) : std::nullopt;
}

std::vector<std::string> NamedSettingsManager::ListObjectNames() const
{
    std::vector<std::string> names;
    for (const auto& entry : _store->GetSettings(_settingsType))
        if (const std::string name = entry.second.GetValueOrDefault(displayNameKey); !name.empty())
            names.push_back(name);
    // The order is by character code, so "Zeta" comes before "alpha".
    std::ranges::sort(names);
    return names;
}

std::string NamedSettingsManager::RegisterObject(const std::string& displayName, const ObjectSettings& values)
{
    RequireDisplayName(displayName);
    std::string uniqueKey;
    _store->Change(_settingsType,
                   [&](SettingsCollection& objects)
                   {
                       const auto key = KeyOfObject(objects, displayName);
                       // An object of that name is reused and keeps its unique key; registering
                       // "Dev" over "dev" changes the values and the spelling of the name.
                       ObjectSettings& object = key ? objects[*key] : objects.NewObjectSettings();
                       object.Assign(values);
                       // Set after Assign, because the values may carry a display name of their
                       // own.
                       object.Set(displayNameKey, displayName);
                       uniqueKey = object.UniqueKey();
                   });
    return uniqueKey;
}

void NamedSettingsManager::UnregisterObject(const std::string& displayName)
{
    _store->Change(_settingsType,
                   [&](SettingsCollection& objects)
                   {
                       // An unknown name is no error here, unlike in RenameObject and CopyObject.
                       if (const auto key = KeyOfObject(objects, displayName))
                           objects.Remove(*key);
                   });
}

void NamedSettingsManager::RenameObject(const std::string& from, const std::string& to, bool force)
{
    _store->Change(_settingsType, [&](SettingsCollection& objects)
                   { MakeRoomForObject(objects, from, to, force).Set(displayNameKey, to); });
}

void NamedSettingsManager::CopyObject(const std::string& from, const std::string& to, bool force)
{
    _store->Change(_settingsType,
                   [&](SettingsCollection& objects)
                   {
                       const ObjectSettings& source = MakeRoomForObject(objects, from, to, force);
                       // Copying an object onto its own name, whatever the case, leaves it as it
                       // is instead of making a second object with that name. The source must
                       // exist even then, as MakeRoomForObject has already checked.
                       if (EqualsIgnoringCase(from, to))
                           return;
                       ObjectSettings& copy = objects.NewObjectSettings();
                       copy.Assign(source);
                       // Assign brought the source's name along, which must give way to the new
                       // one.
                       copy.Set(displayNameKey, to);
                   });
}
}
