/*
 * Breaks the start, a journey or the quit of a game and checks what the player is left with: the
 * remaining steps run, a failed expedition leads home, a failed home raises an alert and keeps its
 * save. OpenWith starts a founded town again and slips a change in before the first frames run.
 * Undermine swaps the level class in a copy of a scene, so that the failure strikes a level whose
 * contents already stand.
 */
#include "Logged.h"
#include "app/KeptTown.h"
#include "engine/Engine.h"
#include "engine/content/Content.h"
#include "engine/content/TemplateReader.h"
#include "engine/core/EnumName.h"
#include "engine/ui/Button.h"
#include "engine/ui/Label.h"
#include "frame/levels/SceneEnteringMenu.h"
#include "frame/levels/SceneManifest.h"
#include "frame/save/PersistenceManager.h"
#include "frame/startup/LifeCycleManager.h"
#include "frame/startup/LifeCycleManagerExtension.h"
#include "frame/startup/StepRunners.h"
#include "ui/menus/UIManager.h"
#include "ui/windows/QuestionWindow.h"
#include "world/ExpeditionLevel.h"
#include "world/travel/SceneTransitionManager.h"

namespace
{
/// Breaks down when its land and its items stand.
class CollapsingLevel : public ExpeditionLevel
{
public:
    void Setup() override
    {
        // The ordinary setup runs first, so that the teardown has something to clear. The flag
        // must be false again before the throw, because SetUpOrUnload goes by it.
        GameLevel::Setup();
        IsSetup = false;
        throw std::runtime_error("The ground gave way");
    }

    DESCRIBE(CollapsingLevel, (ExpeditionLevel), ())
};
REGISTER_TYPE(CollapsingLevel)

class BadStart : public KeptTown
{
protected:
    /// A known player opens the game, and something is changed while it starts.
    void OpenWith(const std::function<void()>& change)
    {
        game.reset();
        game.emplace(Launch{.dataFolder = folder});
        Renderer::Close();
        // The game exists but hasn't been given its frames yet, so the startup steps meet the
        // changed state.
        change();
        game->Wait(2);
    }

    /// Its scene is the same, but for the class of its level.
    static void Undermine(SceneManifestEntry& entry, const std::string& levelClass)
    {
        std::string text = *Content::ReadFile("Scenes/" + entry.sceneName + ".json");
        // With its quotes only the whole name matches, and the 1 steps over the opening quote. If
        // "HomeLevel" with its quotes begins at 40, the nine letters from 41 are replaced and both
        // quotes stay. The class must occur in the scene.
        text.replace(text.find('"' + levelClass + '"') + 1, levelClass.size(), "CollapsingLevel");
        entry.sceneName = "Collapsing";
        // The copy exists only as a template under the entry's new scene name; the scene's own
        // file stays as it is. The last true lets that file contain comments.
        TemplateReader::Read("Scenes/Collapsing", "Collapsing", Json::parse(text, nullptr, true, true));
    }

    // Looks only at the topmost system window; null when there is none or it is of another class.
    static QuestionWindow* SystemAlert()
    {
        const std::vector<IMenu*> stack = AppInterface::UIManager->SystemStack()->MenuStack();
        return stack.empty() ? nullptr : dynamic_cast<QuestionWindow*>(stack.back());
    }

    const Logged logged;
};
}

TEST_F(BadStart, ALoadingScreenThatFailsHoldsUpNoOtherStep)
{
    Scene::Load(""); // without a UIManager
    // Next depends on Screen, so it shows whether a failed step still counts as done for those
    // that wait for it.
    const Json steps = Json::parse(R"({ "children": {
        "Queue": { "components": ["ExecutionStepQueue"] },
        "Screen": { "components": ["LoadingScreenStep"] },
        "Next": { "components": [{ "FinalizeStep": { "AssignedDependencies": ["@../Screen"] } }] } } })");
    auto& queue = *Instantiate(TemplateReader::Read("Tests/Steps", "Steps", steps)).FindBelow<ExecutionStepQueue>();
    std::string ends;
    queue.StepStateChanged.Add(&queue,
                               [&](const StepStateChangedEventArgs& step)
                               {
                                   if (step.StepState != StepStateChangedEventArgs::State::Executing)
                                       ends += step.ExecutionStep->Name() + " " + EnumName(step.StepState) + ". ";
                               });
    // The failure reaches the caller, yet the queue isn't given up: the waiting step gets its turn
    // by the next frame.
    EXPECT_ANY_THROW(queue.StartExecution<StartupStepRunner>({}));
    Engine::StepUnseen(1.f / 60, {});
    EXPECT_EQ(ends, "Screen FinishedWithException. Next Finished. ");
    Engine::Reset();
}

TEST_F(BadStart, ALevelThatCanNotBeSetUpIsTakenDownAndLeadsHome)
{
    Found();
    SceneManifestEntry& hollow = *SceneManifest::Instance().Find("Expedition2");
    Undermine(hollow, "ExpeditionLevel");
    // SetUpOrUnload removes the broken scene, then TurnBack sees that it wasn't home and loads
    // home.
    AppInterface::SceneTransitionManager->GoToGameLevel(hollow, false);
    game->Wait(3);
    EXPECT_TRUE(logged.Has("The ground gave way")) << logged.Text();
    EXPECT_FALSE(Scene::Find("Collapsing"));
    EXPECT_FALSE(Scene::FindFirst<SceneEnteringMenu>());
    ASSERT_TRUE(GameLevel::Current);
    EXPECT_EQ(GameLevel::Current->LevelIdentifier(), "Home");
}

TEST_F(BadStart, AHomeThatCanNotBeSetUpIsToldAndStaysWhole)
{
    Found();
    GameLevel::Current->Ground->AddItem(Kind("Cheese").uniqueId);
    // Counted before the failing start and compared after a good one, to show that the broken home
    // didn't overwrite the saved town.
    const int items = GameLevel::ItemCount();
    OpenWith([] { Undermine(SceneManifest::Instance().Home(), "HomeLevel"); });
    EXPECT_TRUE(logged.Has("The ground gave way")) << logged.Text();
    EXPECT_FALSE(GameLevel::Current);
    ASSERT_TRUE(SystemAlert());
    EXPECT_EQ(SystemAlert()->titleText->text, "Something went wrong");
    // The alert's button is what quits the game here.
    SystemAlert()->confirmButton->Click();
    game->Wait(0.5f);
    EXPECT_TRUE(Engine::IsQuitRequested());

    Open();
    EXPECT_EQ(OnBoard("Cheese"), 1);
    EXPECT_EQ(GameLevel::ItemCount(), items);
}

TEST_F(BadStart, AFullDiskIsWarnedOfAboveTheTown)
{
    Found();
    OpenWith(
        []
        {
            // The field is set by reflection, by its name. The largest int in megabytes is about
            // two thousand terabytes, more than the disk has free, so the step must warn; the town
            // opens all the same.
            const TypeInfo& type = *TypeInfo::Find("DiskSpaceStep");
            for (ExecutionStep* step : Scene::FindAll<ExecutionStep>())
                if (&TypeInfo::Of(*step) == &type)
                    type.Set(*type.FindMember("MinDiskSpaceInMB", Member::Kind::Field), step,
                             std::numeric_limits<int>::max());
        });
    EXPECT_TRUE(GameLevel::Current);
    ASSERT_TRUE(SystemAlert());
    EXPECT_EQ(SystemAlert()->titleText->text, "Not enough Disk Space!");
}

TEST_F(KeptTown, TheFramesOfAQuitDoWithoutTheGameState)
{
    Found();
    // Begins after the town was founded, so only the quit and the frames after it have to be
    // silent.
    const Logged logged;
    AppInterface::StoredItemManager->AddItemID(Kind("Cheese").uniqueId, 2);
    LifeCycleManagerExtension::QuitApplication();
    EXPECT_FALSE(AppInterface::DataManager);
    // Comes after the game state is gone and must neither log nor be saved: the pantry has 2 in
    // the end, not 3.
    AppInterface::StoredItemManager->AddItemID(Kind("Cheese").uniqueId, 1);
    // A day passes at once, so timers are due within the 200 frames that follow, a little over
    // three seconds.
    game->Skip(TimeSpan::FromSeconds(86'400)); // everything that waits for a time wants to act
    for (int frame = 0; frame < 200; ++frame)
        Engine::StepUnseen(1.f / 60, {});
    EXPECT_TRUE(Engine::IsQuitRequested());
    EXPECT_EQ(logged.Text(), "");
    Open();
    EXPECT_EQ(InPantry("Cheese"), 2);
}
