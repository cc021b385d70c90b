/*
 * Downloads a level's scene and brings the player home when a level can't be had.
 * LoadDownloadableScene keeps the download in _downloadOperations under the scene's name, where
 * NoteDownloadOpened finds it and ReleaseDownload erases it. The preference under openKey marks a
 * level from its successful download until its release or a quit outside a transition. A load that
 * finds its own level marked gets a failed download instead of a real one.
 */
#include "engine/content/AssetSystem.h"
#include "engine/core/Clock.h"
#include "engine/core/EnumName.h"
#include "engine/core/Preferences.h"
#include "engine/core/Random.h"
#include "frame/levels/SceneManifest.h"
#include "reports/analytics/CustomEvents.h"
#include "ui/menus/UIManager.h"
#include "world/travel/SceneTransitionManager.h"

namespace
{
constexpr float maxSecondsWithoutProgress = 30;
constexpr const char* openKey = "DLC-LevelOpening"; // a start that finds it follows on a game that died in that level
constexpr const char* errorMessages[] = {
    "A tire blew up and went poof!",
    "It's so hot that the engine overheated, perfect for cooking some eggs though.",
    "What's a U-Joint? Anyways, that failed.",
    "The car battery died, I don't think a USB charger will help.",
};

std::shared_ptr<SceneDownload> DeadlyScene()
{
    const auto download = std::make_shared<SceneDownload>();
    download->Fail("the game ended while it was open");
    return download;
}
}

Routine SceneTransitionManager::LoadDownloadableScene(Ref<SceneManifestEntry> entry)
{
    _didDownloadableSceneSucceed = false;
    const auto begin = std::chrono::steady_clock::now();
    if (!AssetSystem::Current)
        AssetSystem::Current = std::make_shared<AssetSystem>();
    const auto download = _downloadOperations[entry->sceneName] =
        Preferences::GetText(openKey) == entry->sceneName
            ? DeadlyScene()
            : AssetSystem::Current->DownloadScene(entry->downloadReference);
    // The loading screen only watches: its weak pointer doesn't keep a released download alive,
    // and once that is gone the progress counts as complete.
    AppInterface::UIManager->UpdateLoadingScreen(loadingText, [watched = std::weak_ptr(download)]
                                                 { return watched.expired() ? 1 : watched.lock()->PercentComplete(); });
    bool hasTimedOut = false;
    for (float percent = 0, waited = 0; !download->IsDone() && !hasTimedOut;)
    {
        co_await NextFrame();
        const float now = download->PercentComplete();
        // Stores the new progress and compares it with the old in one step. Any change sets waited
        // back to 0, so a slow download may take minutes, but more than 30 seconds at one value
        // end the wait.
        waited = std::exchange(percent, now) == now ? waited + Clock::realFrameTime : 0;
        hasTimedOut = waited > maxSecondsWithoutProgress;
    }
    if (hasTimedOut)
        Log::Warning("Operation timed-out");
    else if (!download->Failure().empty())
        Log::Warning("{} could not be downloaded: {}", entry->Name(), download->Failure());
    _didDownloadableSceneSucceed = !hasTimedOut && download->CurrentStatus() == SceneDownload::Status::Succeeded;
    if (_didDownloadableSceneSucceed)
    {
        Preferences::Set(openKey, entry->sceneName);
        Preferences::Save(); // the game may not live to see the frame's end
    }

    const std::string countKey = fmt::format("DLC-LevelDownloaded-{}", entry->sceneName);
    // Counts the earlier requests, so the first load reports 0. Failed loads are counted too.
    const int requestCount = Preferences::GetInt(countKey);
    const std::chrono::duration<double, std::milli> passed = std::chrono::steady_clock::now() - begin;
    AnalyticsEventService::CustomEvents::LogDownloadableSceneLoadFinished(entry->sceneName, passed.count(), hasTimedOut,
                                                                          EnumName(download->CurrentStatus()),
                                                                          download->Failure(), requestCount);
    Preferences::Set(countKey, requestCount + 1);
}

void SceneTransitionManager::NoteDownloadOpened(const SceneManifestEntry& entry)
{
    // There must be a stored download for this scene, since at throws without one.
    _downloadOperations.at(entry.sceneName)->NoteOpened();
}

void SceneTransitionManager::OnQuit()
{
    // A quit in the middle of a transition leaves the mark as it is, so a marked level still
    // counts as deadly at the next start.
    if (!IsTransitioning)
        Preferences::Remove(openKey);
}

void SceneTransitionManager::ReleaseDownload(const SceneManifestEntry& entry)
{
    Preferences::Remove(openKey);
    if (_downloadOperations.erase(entry.sceneName) == 0 && !_isFallingBackToHome)
        Log::Error("There is no download through which {} could be unloaded.", entry.sceneName);
}

Routine SceneTransitionManager::FallBackToHome()
{
    // This also removes the mark, so the next try downloads the level again.
    ReleaseDownload(*CurrentScene);
    Log::Warning("Loading Home Scene as fallback");
    const Ref<SceneManifestEntry> home = &SceneManifest::Instance().Home();
    // The failed level's download is already erased. While this is set, ReleaseDownload logs no
    // error when it finds nothing to erase.
    _isFallingBackToHome = true;
    co_await LoadGameLevel(home, true);
    _didDownloadableSceneSucceed = _isFallingBackToHome = false;

    // Shared by the window's callback and this routine, so it lives as long as either needs it.
    // The wait is skipped if ShowAlertWindow returns false.
    const auto isConfirmed = std::make_shared<bool>(false);
    const std::string text = errorMessages[Random::Range(0, int(std::size(errorMessages)))];
    // Above the loading screen, if that is still there: then it stays until this ends.
    if (AppInterface::UIManager->ShowAlertWindow(
            "Something went wrong",
            text + " We took you back to your home area, make sure you are connected to the internet and try again.",
            [isConfirmed] { *isConfirmed = true; }, true))
        while (!*isConfirmed)
            co_await NextFrame();
}
