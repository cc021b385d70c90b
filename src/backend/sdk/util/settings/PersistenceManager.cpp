#include "backend/sdk/util/settings/PersistenceManager.h"

#include "backend/sdk/util/Failure.h"
#include "backend/sdk/util/log/Logger.h"
#include "backend/sdk/util/system/Environment.h"
#include "backend/sdk/util/system/UserFiles.h"

#include <dirent.h>
#include <sys/file.h>

namespace Morvo
{
namespace
{
constexpr char miscSettings[] = "MiscSettings";

std::mutex storeInstanceLock;
std::shared_ptr<IPersistenceManager> storeInstance;

std::shared_ptr<IPersistenceManager> OpenUsersStore()
{
    try
    {
        const auto home = HomeFolder();
        if (!home)
            throw InvalidOperationException("There is no home folder.");
        return std::make_shared<PersistenceManager>(*home / "AppData/Local/MorvoToolkit");
    }
    catch (const std::exception& failure)
    {
        Logger::GetLogger<PersistenceManager>().Error(
            failure, "Unable to initialize 'PersistenceManager'. Falling back to 'InMemoryPersistenceManager'.");
        return std::make_shared<InMemoryPersistenceManager>();
    }
}

/// Other programs stay out until the result goes.
std::shared_ptr<DIR> LockFolder(const std::filesystem::path& folder, int kind)
{
    constexpr int attempts = 5;
    CreatePrivateFolder(folder);
    DIR* const opened = opendir(folder.c_str());
    if (!opened)
        throw IOException(folder.string() + " can't be opened.");
    const std::shared_ptr<DIR> held(opened, closedir);
    for (int attempt = 1; flock(dirfd(opened), kind | LOCK_NB) != 0 && errno == EWOULDBLOCK; ++attempt)
    {
        if (attempt == attempts)
            throw IOException(folder.string() + " is in use by another program.");
        Sleep(std::chrono::seconds(1));
    }
    return held;
}
}

void IPersistenceManager::Change(const std::string& type, const std::function<void(SettingsCollection&)>& change)
{
    std::scoped_lock guard(_lock);
    SettingsCollection settings = GetSettings(type);
    change(settings);
    SaveSettings(type, settings);
}

std::optional<std::string> IPersistenceManager::GetSetting(const std::string& key)
{
    return GetSettings(miscSettings)[miscSettings].Get(key);
}

void IPersistenceManager::SetSetting(const std::string& key, const std::string& value)
{
    Change(miscSettings, [&](SettingsCollection& settings) { settings[miscSettings].Set(key, value); });
}

SettingsCollection InMemoryPersistenceManager::GetSettings(const std::string& type)
{
    std::scoped_lock guard(_lock);
    return _collections[type];
}

void InMemoryPersistenceManager::SaveSettings(const std::string& type, const SettingsCollection& settings)
{
    std::scoped_lock guard(_lock);
    _collections[type] = settings;
}

std::shared_ptr<IPersistenceManager> PersistenceManager::Instance()
{
    std::scoped_lock guard(storeInstanceLock);
    if (!storeInstance)
        storeInstance = OpenUsersStore();
    return storeInstance;
}

void PersistenceManager::Reset()
{
    std::scoped_lock guard(storeInstanceLock);
    storeInstance.reset();
}

PersistenceManager::PersistenceManager(std::filesystem::path folder) : settingsStoreFolder(std::move(folder))
{
    CreatePrivateFolder(settingsStoreFolder);
}

SettingsCollection PersistenceManager::GetSettings(const std::string& type)
{
    std::scoped_lock guard(_lock);
    const auto held = LockFolder(settingsStoreFolder, LOCK_SH);
    const auto text = ReadUserFile(FileOf(type));
    return text ? SettingsCollection::Parse(*text) : SettingsCollection();
}

void PersistenceManager::SaveSettings(const std::string& type, const SettingsCollection& settings)
{
    std::scoped_lock guard(_lock);
    const auto held = LockFolder(settingsStoreFolder, LOCK_EX);
    const auto save = [&]
    {
        if (settings.Count() == 0)
            std::filesystem::remove(FileOf(type));
        else
            WritePrivateFile(FileOf(type), settings.Persist());
    };
    const auto watcher = _watchers.find(type);
    watcher == _watchers.end() ? save() : watcher->second.WhilePaused(save);
}

SettingsWatcher& PersistenceManager::Watch(const std::string& type)
{
    std::scoped_lock guard(_lock);
    return _watchers.try_emplace(type, FileOf(type)).first->second;
}

std::filesystem::path PersistenceManager::FileOf(const std::string& type) const
{
    if (type.find('/') != type.npos)
        throw ArgumentException("A settings type is a name, not a path.", "type");
    return settingsStoreFolder / (type + ".json");
}
}
