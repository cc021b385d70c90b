#pragma once

#include "backend/sdk/util/settings/SettingsCollection.h"
#include "backend/sdk/util/settings/SettingsWatcher.h"

#include <memory>

namespace Morvo
{
/// Where the user's settings are kept: one collection for each type. Any thread may use it.
class IPersistenceManager
{
public:
    virtual ~IPersistenceManager() = default;

    virtual SettingsCollection GetSettings(const std::string& type) = 0;
    virtual void SaveSettings(const std::string& type, const SettingsCollection& settings) = 0;

    /// Loads, changes and saves; no other thread's change gets lost in between.
    void Change(const std::string& type, const std::function<void(SettingsCollection&)>& change);

    // Single values that belong to no object.
    std::optional<std::string> GetSetting(const std::string& key);
    void SetSetting(const std::string& key, const std::string& value);

protected:
    std::recursive_mutex _lock;
};

class InMemoryPersistenceManager : public IPersistenceManager
{
public:
    SettingsCollection GetSettings(const std::string& type) override;
    void SaveSettings(const std::string& type, const SettingsCollection& settings) override;

private:
    std::map<std::string, SettingsCollection> _collections;
};

/// One JSON file for each type, which only its owner can read.
class PersistenceManager : public IPersistenceManager
{
public:
    /// The store in the home folder; where that can't be made, one in memory.
    static std::shared_ptr<IPersistenceManager> Instance();
    /// The next Instance looks for the folder again.
    static void Reset();

    explicit PersistenceManager(std::filesystem::path settingsStoreFolder);

    const std::filesystem::path settingsStoreFolder;

    // While another program is at the folder, both wait a second and try again, five times in all.
    SettingsCollection GetSettings(const std::string& type) override;
    /// An empty collection deletes the file.
    void SaveSettings(const std::string& type, const SettingsCollection& settings) override;

    /// It watches from now on, for as long as the store lives.
    SettingsWatcher& Watch(const std::string& type);

private:
    std::filesystem::path FileOf(const std::string& type) const;

    std::map<std::string, SettingsWatcher> _watchers;
};
}
