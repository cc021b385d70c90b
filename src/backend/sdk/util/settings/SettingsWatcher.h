#pragma once

#include "backend/sdk/util/threads/EventSource.h"

#include <filesystem>
#include <optional>
#include <thread>

namespace Morvo
{
/// Tells when another program has changed a settings file.
class SettingsWatcher
{
public:
    /// The file's folder must exist.
    explicit SettingsWatcher(std::filesystem::path file);
    ~SettingsWatcher();

    /// Raised on the watcher's thread.
    EventSource<> settingsChanged;

    /// What `save` does to the file isn't told.
    void WhilePaused(const std::function<void()>& save);

private:
    void Watch(std::stop_token stop);
    /// Whether the file is another than at the last look.
    bool Look();

    const std::filesystem::path _file;
    const int _notices;
    std::mutex _lock;
    std::optional<std::string> _known;
    std::jthread _thread;
};
}
