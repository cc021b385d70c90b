/*
 * Downloads a level's scene with a limit on standstill, reports the outcome to analytics, and
 * provides the way home after a failure. DownloadScene leaves its result in
 * _didDownloadableSceneSucceed, while FallBackToHome loads the home level first and then explains
 * itself in a window.
 */
#include "world/travel/SceneDownload.h"

#include "engine/core/Clock.h"
#include "engine/core/Preferences.h"
#include "engine/core/Random.h"
#include "frame/levels/SceneManifest.h"
#include "store/analytics/CustomEvents.h"
#include "ui/menus/UIManager.h"
#include "world/travel/SceneTransitionManager.h"

namespace
{
constexpr float maxSecondsWithoutProgress = 30;
constexpr const char* errorMessages[] = {
    "A tire blew up and went poof!",
    "It's so hot that the engine overheated, perfect for cooking some eggs though.",
    "What's a U-Joint? Anyways, that failed.",
    "The car battery died, I don't think a USB charger will help.",
};
}

Routine SceneTransitionManager::DownloadScene(Ref<SceneManifestEntry> entry)
{
    _didDownloadableSceneSucceed = false;
    const auto begin = std::chrono::steady_clock::now();
    // Start may be unset. Then there is no download, and the failure text below stands as the
    // result.
    const auto download = SceneDownload::Start ? SceneDownload::Start(entry->downloadReference) : nullptr;
    std::string failure = "There is no remote content.";
    bool hasTimedOut = false;
    if (download)
    {
        // The callback holds its own copy of the handle, so it doesn't depend on this routine
        // still running.
        AppInterface::UIManager->UpdateLoadingScreen(loadingText, [download] { return download->PercentComplete(); });
        float percent = 0, waited = 0;
        while (!download->IsDone() && !hasTimedOut)
        {
            co_await NextFrame();
            // Compared before percent is overwritten, or each frame would look like a standstill.
            // Progress from 0.4 to 0.41 sets waited back to 0; more than 30 seconds at 0.4 end the
            // loop.
            waited = download->PercentComplete() == percent ? waited + Clock::realFrameTime : 0;
            percent = download->PercentComplete();
            hasTimedOut = waited > maxSecondsWithoutProgress;
        }
        failure = download->Failure();
    }
    if (hasTimedOut)
        Log::Warning("Operation timed-out");
    // Both are needed: a download that timed out may have no failure text yet.
    _didDownloadableSceneSucceed = !hasTimedOut && failure.empty();

    const std::string countKey = fmt::format("DLC-LevelDownloaded-{}", entry->sceneName);
    // The number of earlier requests, failed ones included; the first reports 0.
    const int requestCount = Preferences::GetInt(countKey);
    const std::chrono::duration<double, std::milli> passed = std::chrono::steady_clock::now() - begin;
    AnalyticsEventService::CustomEvents::LogAddressableSceneLoadFinished(
        entry->sceneName, passed.count(), hasTimedOut, _didDownloadableSceneSucceed ? "Succeeded" : "Failed", failure,
        requestCount);
    Preferences::Set(countKey, requestCount + 1);
}

Routine SceneTransitionManager::FallBackToHome()
{
    Log::Warning("Loading Home Scene as fallback");
    const Ref<SceneManifestEntry> home = &SceneManifest::Instance().Home();
    co_await LoadGameLevel(home, true);

    // Owned by both the callback and this routine, so neither has to outlive the other.
    const auto isConfirmed = std::make_shared<bool>(false);
    const std::string text = errorMessages[Random::Range(0, int(std::size(errorMessages)))];
    // Above the loading screen, which stays until this ends.
    if (AppInterface::UIManager->ShowAlertWindow(
            "Something went wrong",
            text + " We took you back to your home area, make sure you are connected to the internet and try again.",
            [isConfirmed] { *isConfirmed = true; }, true))
        while (!*isConfirmed)
            co_await NextFrame();
}
