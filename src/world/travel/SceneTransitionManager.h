#pragma once

#include "backend/services/state/QSPersistedManager.h"
#include "engine/core/Event.h"

class GameLevel;
class SceneDownload;
class SceneManifestEntry;

struct SceneTransitionState
{
    std::string currentGameLevel;

    DESCRIBE(SceneTransitionState, (), (currentGameLevel))
};

/// Brings the player from one level to another, and at the start to the one where the game was left.
class SceneTransitionManager : public QSPersistedManager<SceneTransitionState>
{
public:
    Ref<SceneManifestEntry> homeScene;

    /// The new level has been entered.
    Event<GameLevel&> ChangedLevel;

    Ref<SceneManifestEntry> CurrentScene; // loaded, or being loaded
    Ref<SceneManifestEntry> NextScene;    // where the player wants to go
    bool IsTransitioning = false;         // between leaving one level and entering the next
    bool transitionSkipped = false;       // the player has skipped the film on the way

    void Initialize() override;

    void GoToGameLevel(SceneManifestEntry& level, bool transition);
    void GoToHomeLevel(bool transition);
    /// Whether a change to this level begins with a film, which the loading screen must not cover.
    bool HasFilm(const SceneManifestEntry* level, bool transition) const;
    /// Goes on at once. Nothing while no change waits for its film.
    void SkipFilm();

    /// The same without a loading screen around it. Nothing while another change is under way.
    Routine LoadGameLevel(Ref<SceneManifestEntry> level, bool transition);
    /// Where the game was left.
    Routine LoadDefaultLevel();

    DESCRIBE(SceneTransitionManager, (ObservableComponent), (homeScene, GoToHomeLevel))

private:
    static constexpr const char* loadingText = "Traveling to area VROOM!!!...";

    std::string StateModelName() const override { return "SceneTransition"; }
    void OnCreated() override;
    void OnQuit() override;

    Routine LoadScene(Ref<SceneManifestEntry> scene, bool transition);
    Routine PlayFilm();
    Routine Travel(Ref<SceneManifestEntry> scene, bool transition);
    Routine TurnBack();
    Routine LeaveCurrentScene();
    GameLevel* OpenScene(SceneManifestEntry& entry);

    bool _isWaitingForFilm = false;

    // Of levels that aren't part of the installed game
    Routine LoadDownloadableScene(Ref<SceneManifestEntry> entry);
    Routine FallBackToHome();
    void NoteDownloadOpened(const SceneManifestEntry& entry);
    void ReleaseDownload(const SceneManifestEntry& entry);
    std::map<std::string, std::shared_ptr<SceneDownload>> _downloadOperations; // by scene, for as long as it is open
    bool _didDownloadableSceneSucceed = false;
    bool _isFallingBackToHome = false;
};
