#include "backend/sdk/util/settings/SettingsWatcher.h"

#include "backend/sdk/util/Failure.h"
#include "backend/sdk/util/log/Logger.h"
#include "backend/sdk/util/system/UserFiles.h"

#include <poll.h>
#include <sys/inotify.h>
#include <unistd.h>
#include <utility>

namespace Morvo
{
SettingsWatcher::SettingsWatcher(std::filesystem::path file)
    : _file(std::move(file)), _notices(inotify_init1(IN_CLOEXEC))
{
    try
    {
        if (inotify_add_watch(_notices, _file.parent_path().c_str(), IN_CLOSE_WRITE | IN_MOVE | IN_DELETE) < 0)
            throw IOException(_file.string() + " can't be watched.");
        Look();
        _thread = std::jthread([this](std::stop_token stop) { Watch(stop); });
    }
    catch (...)
    {
        close(_notices);
        throw;
    }
}

SettingsWatcher::~SettingsWatcher()
{
    _thread = std::jthread();
    close(_notices);
}

void SettingsWatcher::WhilePaused(const std::function<void()>& save)
{
    std::scoped_lock guard(_lock);
    save();
    Look();
}

bool SettingsWatcher::Look()
{
    const auto before = std::exchange(_known, ReadUserFile(_file));
    return before != _known;
}

void SettingsWatcher::Watch(std::stop_token stop)
{
    constexpr int millisecondsBetweenStopTests = 100;
    while (!stop.stop_requested())
    {
        pollfd waiting{_notices, POLLIN, 0};
        char notices[4096];
        if (poll(&waiting, 1, millisecondsBetweenStopTests) <= 0 || read(_notices, notices, sizeof notices) <= 0)
            continue;
        try
        {
            std::unique_lock guard(_lock);
            const bool hasChanged = Look();
            guard.unlock();
            if (hasChanged)
                settingsChanged.Raise();
        }
        catch (const std::exception& failure)
        {
            Logger::GetLogger<SettingsWatcher>().Error(failure, "A change of {} was lost.", _file.string());
        }
    }
}
}
