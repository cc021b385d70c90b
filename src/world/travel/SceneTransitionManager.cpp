/*
 * Moves the player between levels in coroutines that give up frames between stages, so that the
 * loading screen can show each stage. GoToGameLevel queues a step that carries the target;
 * LoadScene plays a film where there is one, has Travel swap the scenes, and then either announces
 * the arrival or turns back home. GameLevel::Current carries the verdict between them: null after
 * Travel means that the level wasn't entered. CurrentScene already names the new level before its
 * scene is loaded.
 */
#include "world/travel/SceneTransitionManager.h"

#include "engine/core/Clock.h"
#include "engine/core/Types.h"
#include "engine/scene/Scene.h"
#include "engine/scene/SceneObject.h"
#include "engine/view/Timeline.h"
#include "frame/levels/SceneManifest.h"
#include "frame/levels/SceneTransitionArgs.h"
#include "frame/save/PersistenceManager.h"
#include "frame/startup/LifeCycleManager.h"
#include "frame/startup/LifeCycleManagerExtension.h"
#include "frame/startup/StepRunners.h"
#include "hud/CinematicMode.h"
#include "hud/HudWindows.h"
#include "kitchen/workers/Gorm.h"
#include "reports/analytics/CustomEvents.h"
#include "ui/menus/UIManager.h"
#include "world/CameraManager.h"
#include "world/GameLevel.h"
#include "world/films/Interstitial.h"

REGISTER_TYPE(SceneTransitionState)
REGISTER_TYPE(SceneTransitionManager)

namespace
{
constexpr const char* unloadingText = "Leaving area, Byeeeee!...";
constexpr const char* cleanupText = "Cleaning dishes...";

/// However a change ends, the next one must be possible.
struct Journey
{
    explicit Journey(bool& flag) : isUnderWay(flag) { isUnderWay = true; }
    // As a local of a coroutine it goes on an early co_return and on an exception, too. If the
    // flag stayed set, LoadGameLevel would refuse all later changes.
    ~Journey() { isUnderWay = false; }

    bool& isUnderWay;
};

/// Each stage of a change takes one frame, so the bar tells how far the whole has got.
void ShowStage(const char* text, float part)
{
    AppInterface::UIManager->UpdateLoadingScreen(text, [part] { return part; });
}

// A scene lists only its roots, so the search climbs to the topmost parent first. Null when no
// loaded scene has that root.
Scene* SceneOf(const SceneObject& object)
{
    const SceneObject* root = &object;
    while (root->Parent())
        root = root->Parent();
    for (const auto& scene : Scene::Loaded())
        if (const auto& roots = scene->Roots(); std::find(roots.begin(), roots.end(), root) != roots.end())
            return scene.get();
    return nullptr;
}

// IsSetup decides, not whether Setup threw. After a failure the level is taken down while its
// objects still exist, then the scene goes, and Current is cleared so that it doesn't point at a
// destroyed level.
bool SetUpOrUnload(GameLevel& level, Scene& scene)
{
    GameLevel::Current = &level;
    Guarded("The level could not be set up", [&] { level.Setup(); });
    if (level.IsSetup)
        return true;
    Guarded("The level could not be taken down", [&] { level.TearDown(); });
    Scene::Unload(scene);
    GameLevel::Current = nullptr;
    return false;
}

// The level must have an introTimeline, which Travel checks. Without Gorm the timeline still
// plays.
void PlayIntro(GameLevel& level)
{
    AppInterface::UIManager->CloseLoadingScreen();
    level.introTimeline->Play();
    if (Gorm* cook = Gorm::Instance())
        cook->PlayIntroAnimation();
    else
        Log::Error("Gorm does not exist.");
}

void TellThatThereIsNoTown()
{
    AppInterface::UIManager->ShowAlertWindow("Something went wrong",
                                             "Your town can't be opened. None of it was thrown away.",
                                             LifeCycleManagerExtension::QuitApplication, true);
}
}

void SceneTransitionManager::OnCreated()
{
    // CurrentScene is looked up at each call, so the answer follows the player from level to
    // level.
    PersistenceManager::CurrentLevelIdentifier = []() -> const std::string&
    { return AppInterface::SceneTransitionManager->CurrentScene->LevelIdentifier(); };
}

void SceneTransitionManager::Initialize()
{
    QSPersistedManager::Initialize();
    if (!HasState())
        DoAction("LoadSceneAction", {{"gameLevel", homeScene->Name()}});
}

void SceneTransitionManager::GoToGameLevel(SceneManifestEntry& level, bool transition)
{
    LifeCycleManager& lifeCycle = LifeCycleManager::Instance();
    if (lifeCycle.IsExecutingStartupQueue())
        return Log::Warning("There is no travelling before the game has started."); // it would end the start half-way
    if (CameraManager::instance)
        CameraManager::instance->CancelCameraCoroutine();

    StartExecutionArgs args;
    args.Name = "SceneTransition";
    // Only the entry's address goes with the step, so the entry has to outlive the execution.
    args.Metadata[SceneTransitionArgs::metadataKey] = SceneTransitionArgs{&level, transition};
    lifeCycle.StartupStepQueue->StartExecution<SceneTransitionStepRunner>(args);
}

void SceneTransitionManager::GoToHomeLevel(bool transition)
{
    GoToGameLevel(SceneManifest::Instance().Home(), transition);
}

// The film belongs to the level that is being left, so this has to be asked before Travel replaces
// CurrentScene and clears GameLevel::Current.
bool SceneTransitionManager::HasFilm(const SceneManifestEntry* level, bool transition) const
{
    return transition && level != CurrentScene && GameLevel::Current && GameLevel::Current->outInterstitial;
}

void SceneTransitionManager::SkipFilm()
{
    // The exchange lets only the first skip of a film through. The new change passes false for
    // transition, so HasFilm denies it a second film.
    if (_isWaitingForFilm && !std::exchange(transitionSkipped, true))
        GoToGameLevel(*NextScene, false);
}

Routine SceneTransitionManager::PlayFilm()
{
    const CinematicScope cinematic;
    GameLevel::Current->SetSelectedItem(nullptr);
    Interstitial& film = *GameLevel::Current->outInterstitial;
    film.PlayInterstitial();
    Log::Info("Interstitial duration: {0}", film.Duration());
    _isWaitingForFilm = true;
    // At time 100 a film of 8 seconds ends with the first frame at 108 or later, or at the first
    // check after a skip.
    for (const double end = Clock::time + double(film.Duration()); Clock::time < end && !transitionSkipped;)
        co_await NextFrame();
    _isWaitingForFilm = false;
}

Routine SceneTransitionManager::LoadGameLevel(Ref<SceneManifestEntry> level, bool transition)
{
    // The flag is set in Travel and not during the film, so the change that a skip starts isn't
    // turned away here.
    if (IsTransitioning)
        co_return;
    HideItemOptions();
    co_await LoadScene(level, transition);
}

Routine SceneTransitionManager::LoadDefaultLevel()
{
    Ref<SceneManifestEntry> level = SceneManifest::Instance().Find(InternalState().currentGameLevel);
    if (!level)
    {
        Log::Error("Invalid current level id. Loading main level.");
        level = &SceneManifest::Instance().Home();
    }
    co_await LoadGameLevel(level, false);
}

Routine SceneTransitionManager::LoadScene(Ref<SceneManifestEntry> scene, bool transition)
{
    // Taken before the film, so the logged time includes it.
    const auto begin = std::chrono::steady_clock::now();
    if (scene == CurrentScene)
        co_return;
    NextScene = scene;
    if (HasFilm(scene, transition))
    {
        co_await PlayFilm();
        // Resetting the flag here keeps the next film from counting as skipped at its start.
        if (std::exchange(transitionSkipped, false))
            co_return; // the skip has started a change of its own
        AppInterface::UIManager->ShowLevelLoadingScreen();
    }
    co_await Travel(scene, transition);
    // A level that failed leaves before the event and the action, so it is neither announced nor
    // recorded.
    if (!GameLevel::Current)
    {
        co_await TurnBack();
        co_return;
    }
    ChangedLevel.Raise(*GameLevel::Current);
    DoAction("LoadSceneAction", {{"gameLevel", scene->LevelIdentifier()}});
    co_await NextFrame();
    const std::chrono::duration<double, std::milli> passed = std::chrono::steady_clock::now() - begin;
    AnalyticsEventService::CustomEvents::LogSceneLoadTime(scene->sceneName, passed.count(), transition);
}

/// From the current level into the next. Where that can't be entered, no level is current.
Routine SceneTransitionManager::Travel(Ref<SceneManifestEntry> scene, bool transition)
{
    // Ends with Travel and not with LoadScene; otherwise TurnBack's own call of LoadGameLevel
    // would be refused.
    const Journey journey(IsTransitioning);
    co_await LeaveCurrentScene();
    CurrentScene = scene; // the level asks for it while it is created
    if (!scene)
        co_return;
    if (scene->IsRemote())
    {
        co_await LoadDownloadableScene(scene);
        if (!_didDownloadableSceneSucceed)
            co_return;
    }
    // A local level goes through 0.25, 0.5 and 0.75; a remote one has its download behind it and
    // shows 1.
    ShowStage(loadingText, scene->IsRemote() ? 1 : 0.75f);
    co_await NextFrame();
    const Ref<GameLevel> level = OpenScene(*scene);
    if (!level)
        co_return;
    if (transition && level->introTimeline)
        PlayIntro(*level);
    co_await NextFrame();
    if (scene->IsRemote())
        NoteDownloadOpened(*scene);
    level->NotifyEnter();
}

/// Home, from a level that can't be entered.
Routine SceneTransitionManager::TurnBack()
{
    if (!CurrentScene)
        co_return;
    const Ref<SceneManifestEntry> home = &SceneManifest::Instance().Home();
    if (CurrentScene->IsRemote())
        co_await FallBackToHome();
    else if (std::exchange(CurrentScene, nullptr) == home)
        TellThatThereIsNoTown();
    else
        co_await LoadGameLevel(home, false);
}

Routine SceneTransitionManager::LeaveCurrentScene()
{
    if (CurrentScene)
    {
        if (GameLevel::Current)
        {
            // The level hears of the exit while it is still set up; its scene goes only after the
            // teardown.
            GameLevel::Current->NotifyExit();
            GameLevel::Current->TearDown();
        }
        ShowStage(unloadingText, 0.25f);
        co_await NextFrame();
        // The manager's own scene becomes the active one before the old one is unloaded.
        if (Scene* own = SceneOf(Object()))
            Scene::SetActive(*own);
        // Null when the scene of a failed level was unloaded already or didn't load.
        if (Scene* old = Scene::Find(CurrentScene->sceneName))
            Scene::Unload(*old);
        if (CurrentScene->IsRemote())
            ReleaseDownload(*CurrentScene);
        GameLevel::Current = nullptr;
    }
    ShowStage(cleanupText, 0.5f);
    // Between the two scenes, when the old level no longer uses its resources and the new one
    // hasn't loaded any.
    AppInterface::UIManager->ClearUnusedResourceCache();
    co_await NextFrame();
}

// Gives a level that is set up and current, or null with no scene left behind. The first GameLevel
// found decides: if its setup fails, the other roots aren't tried.
GameLevel* SceneTransitionManager::OpenScene(SceneManifestEntry& entry)
{
    Scene* scene = nullptr;
    Guarded("The level could not be loaded", [&] { scene = &Scene::Load(entry.sceneName); });
    if (!scene)
    {
        Log::Error("Scene {} is not loaded after operation completed.", entry.Name());
        return nullptr;
    }
    for (const SceneObject* root : scene->Roots())
        if (auto* level = root->Find<GameLevel>())
            return SetUpOrUnload(*level, *scene) ? level : nullptr;
    Log::Error("Scene {} must have a GameLevel at the root level.", entry.Name());
    Scene::Unload(*scene);
    return nullptr;
}
