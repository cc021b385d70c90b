#include "app/Game.h"

#include "app/Launch.h"
#include "app/rules/ContentCheck.h"
#include "engine/Engine.h"
#include "engine/audio/Speaker.h"
#include "engine/core/Files.h"
#include "engine/core/FolderLock.h"
#include "engine/core/LogFile.h"
#include "engine/draw/Renderer.h"
#include "engine/platform/Window.h"
#include "engine/scene/Scene.h"
#include "reports/crashes/AbruptTerminationObserver.h"

#include "engine/platform/FramePace.h"
#include <chrono>
#include <thread>

using SteadyClock = std::chrono::steady_clock;

namespace
{
constexpr float longestFrame = 0.1f; // a stall must not make everything jump
constexpr std::chrono::milliseconds napWhilePaused{50};

/// When the display server goes, as at a logout, its library calls exit, perhaps in the middle of a frame. Nothing may
/// save what stands half done then; the last whole frame is stored already.
void EndWithoutSaving()
{
    if (!Window::IsOpen())
        return;
    AbruptTerminationObserver::DeleteAbruptTerminationData();
    std::_Exit(EXIT_FAILURE);
}
}

void Game::Start(const std::string& scene)
{
    ContentCheck::Run();
    Scene::Load(scene);
}

void Game::End()
{
    Engine::Quit();
    Engine::Reset();
}

void Game::PlayInWindow(const Launch& launch)
{
    isForDevelopers = launch.isForDevelopers;
    if (!launch.dataFolder.empty())
        Files::SetDataFolder(launch.dataFolder);
    const FolderLock lock(Files::DataFolder());
    if (lock.IsHeldByAnother())
    {
        Window::ShowMessage("Fenwoble", isRunningAlready);
        throw std::runtime_error(isRunningAlready);
    }
    std::optional<LogFile> log; // the terminal is the player's
    if (!isForDevelopers)
        log.emplace(Files::DataFolder() / "fenwoble.log");

    Window::Open("Fenwoble");
    std::atexit(EndWithoutSaving);
    Speaker::Open();
    Start();
    SteadyClock::time_point last = SteadyClock::now();
    while (!Engine::IsQuitRequested())
    {
        if (Engine::IsPaused())
            std::this_thread::sleep_for(napWhilePaused);
        else
            std::this_thread::sleep_until(last +
                                          FramePace::ShortestFrame(Renderer::WaitsForScreen(), Window::HasPlayer()));
        const SteadyClock::time_point now = SteadyClock::now();
        const float passed = std::chrono::duration<float>(now - std::exchange(last, now)).count();
        Engine::Step(std::min(passed, longestFrame), Window::ReadInput());
    }
    End();
    Speaker::Close();
    Window::Close();
}
