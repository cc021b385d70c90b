#pragma once

#include "engine/core/Files.h"

#include <gio/gio.h>
#include <thread>

/// A screen of its own that nobody sees, with a mouse and the game's program on it.
class PrivateScreen
{
public:
    PrivateScreen()
    {
        _server = g_subprocess_new(GSubprocessFlags(G_SUBPROCESS_FLAGS_STDOUT_PIPE | G_SUBPROCESS_FLAGS_STDERR_SILENCE),
                                   nullptr, "Xvfb", "-displayfd", "1", "-screen", "0", "1280x720x24", "-nolisten",
                                   "tcp", nullptr);
        if (!_server)
            throw std::runtime_error("Xvfb can't be started");
        for (char digit; g_input_stream_read(g_subprocess_get_stdout_pipe(_server), &digit, 1, nullptr, nullptr) == 1 &&
                         digit != '\n';)
            _display += digit;
        _launcher = g_subprocess_launcher_new(
            GSubprocessFlags(G_SUBPROCESS_FLAGS_STDOUT_PIPE | G_SUBPROCESS_FLAGS_STDERR_MERGE));
        g_subprocess_launcher_setenv(_launcher, "DISPLAY", _display.c_str(), true);
        g_subprocess_launcher_setenv(_launcher, "SDL_VIDEODRIVER", "x11", true);
        g_subprocess_launcher_setenv(_launcher, "SDL_AUDIODRIVER", "alsa", true);
        g_subprocess_launcher_setenv(_launcher, "ALSA_CONFIG_PATH", "/dev/null", true); // which knows no sound card
    }
    ~PrivateScreen()
    {
        if (_game)
            g_subprocess_force_exit(_game);
        g_subprocess_force_exit(_server);
        g_subprocess_wait(_server, nullptr, nullptr);
        g_clear_object(&_game);
        g_object_unref(_launcher);
        g_object_unref(_server);
    }
    PrivateScreen(const PrivateScreen&) = delete;

    void OpenGame(const Files::Path& dataFolder)
    {
        const Files::Path program = std::filesystem::read_symlink("/proc/self/exe").parent_path() / "../src/fenwoble";
        _game = Start({program, "--data", dataFolder});
    }
    /// As a window's close button does. Tells what the game has printed, and with what it ended.
    std::pair<std::string, int> CloseGame()
    {
        g_subprocess_send_signal(_game, SIGTERM);
        const std::string printed = Finish(_game);
        const int status = g_subprocess_get_status(_game);
        g_clear_object(&_game);
        return {printed, status};
    }

    /// As at a logout. Waits until the game has ended, too.
    void GoAway()
    {
        g_subprocess_force_exit(_server);
        Finish(_game);
    }

    /// Its name, for who opens a window there.
    const std::string& Display() const { return _display; }

    /// What the mouse does, in the words of xdotool.
    std::string Do(const std::string& words)
    {
        std::istringstream stream("xdotool " + words);
        GSubprocess* tool = Start({std::istream_iterator<std::string>(stream), {}});
        const std::string answer = Finish(tool);
        g_object_unref(tool);
        return answer;
    }

private:
    GSubprocess* Start(const std::vector<std::string>& words)
    {
        std::vector<const char*> arguments;
        for (const std::string& word : words)
            arguments.push_back(word.c_str());
        arguments.push_back(nullptr);
        GSubprocess* started = g_subprocess_launcher_spawnv(_launcher, arguments.data(), nullptr);
        return started ? started : throw std::runtime_error(words.front() + " can't be started");
    }
    static std::string Finish(GSubprocess* process)
    {
        char* printed = nullptr;
        g_subprocess_communicate_utf8(process, nullptr, nullptr, &printed, nullptr, nullptr);
        std::string text = printed ? printed : "";
        g_free(printed);
        return text;
    }

    std::string _display = ":";
    GSubprocess* _server = nullptr;
    GSubprocessLauncher* _launcher = nullptr;
    GSubprocess* _game = nullptr;
};
