#pragma once

#include "backend/sdk/util/settings/PersistenceManager.h"

namespace Morvo
{
/// The settings store, for what holds secrets. Throws MorvoClientException where they can't be protected.
std::shared_ptr<IPersistenceManager> OpenEncryptedStore();

/// The objects of one type of the encrypted store, by their display names in any case.
class NamedSettingsManager
{
public:
    static constexpr char displayNameKey[] = "DisplayName";

    static bool IsAvailable();

    explicit NamedSettingsManager(std::string settingsType);

    std::optional<ObjectSettings> TryGetObject(const std::string& displayName) const;
    std::vector<std::string> ListObjectNames() const;

    /// Gives the object's unique key, which stays when the name had one.
    std::string RegisterObject(const std::string& displayName, const ObjectSettings& values);
    void UnregisterObject(const std::string& displayName);

    // Both throw ArgumentException when there is no such object, and without `force` when the new name is taken.
    void RenameObject(const std::string& from, const std::string& to, bool force = false);
    void CopyObject(const std::string& from, const std::string& to, bool force = false);

private:
    std::string _settingsType;
    std::shared_ptr<IPersistenceManager> _store;
};
}
