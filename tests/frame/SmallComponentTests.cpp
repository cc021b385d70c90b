/*
 * Tests several small components in a scene of their own, mostly built from JSON templates as real
 * content would be. A test makes its object, lets frames pass and then looks at the visible result
 * or at the log. The fixture records the log for the whole test and resets the engine at the end.
 */
#include "Logged.h"
#include "engine/Engine.h"
#include "engine/content/Content.h"
#include "engine/content/TemplateReader.h"
#include "engine/ui/Label.h"
#include "engine/ui/UiGroup.h"
#include "frame/quality/QualitySettingsManager.h"
#include "frame/startup/Singleton.h"
#include "ui/widgets/FadingPopup.h"
#include "ui/windows/RuntimeErrorPrompt.h"

namespace
{
class Lighthouse : public Singleton<Lighthouse>
{
public:
    DESCRIBE(Lighthouse, (Component), ())
};
REGISTER_TYPE(Lighthouse)

class SmallComponents : public testing::Test
{
protected:
    SmallComponents() { Scene::Load(""); }
    ~SmallComponents() override { Engine::Reset(); }

    static SceneObject& Make(const char* text)
    {
        return Instantiate(TemplateReader::Read("Tests/Small", "Small", Json::parse(text)));
    }
    static void Pass(float seconds)
    {
        // Twenty frames make a second, so Pass(2) runs 40. The product is cut to a whole number: a
        // time below 0.05 seconds passes no frame at all.
        for (int frame = 0; frame < int(seconds * 20); ++frame)
            Engine::StepUnseen(0.05f, {});
    }

    // Members are made before the constructor's body runs, so messages from loading the scene are
    // recorded too.
    const Logged logged{LogLevel::Info};
};
}

TEST_F(SmallComponents, ATesterSeesEachErrorUntilItIsDismissed)
{
    auto& prompt = *Instantiate(Content::Template("UI/Diagnostic")).Find<RuntimeErrorPrompt>();
    Pass(0.1f);
    Log::Warning("only a warning");
    Pass(0.1f);
    EXPECT_FALSE(prompt.window->IsActive());

    for (const char* error : {"first", "second", "third"})
        Log::Error("{}", error);
    Pass(0.1f);
    EXPECT_TRUE(prompt.window->IsActive());
    EXPECT_EQ(prompt.title->text + prompt.message->text, "Error < 1 / 3 >Error: first");
    // Two of three errors go, and the one that is left is counted anew as 1 of 1.
    prompt.Dismiss();
    prompt.Dismiss();
    EXPECT_EQ(prompt.title->text + prompt.message->text, "Error < 1 / 1 >Error: third");

    // The third error has not been dismissed, yet the window must close, and an error logged from
    // now on must not open it.
    prompt.Disable();
    Log::Error("unheard");
    Pass(0.1f);
    EXPECT_FALSE(prompt.window->IsActive());
}

TEST_F(SmallComponents, ANoticeStaysForItsTimeAfterItWasLastShown)
{
    auto& popup =
        *Make(R"({ "components": ["UiGroup", { "FadingPopup": { "canvasGroup": "@./" } }] })").Find<FadingPopup>();
    EXPECT_FALSE(popup.IsShown());
    popup.Show();
    Pass(2);
    popup.Show();
    // By now 4.8 seconds have passed since the first Show but 2.8 since the second. Full alpha
    // shows that the second began the time afresh; after one more second the popup must be gone.
    Pass(2.8f);
    EXPECT_EQ(popup.canvasGroup->alpha, 1);
    Pass(1);
    EXPECT_FALSE(popup.Object().IsActive() || popup.canvasGroup->blocksTouches);
}

TEST_F(SmallComponents, OnlyWhatSuitsTheQualityIsShown)
{
    const SceneObject& scenery = Make(R"({
        "components": [
            { "QualitySettingsManager": { "androidQualitySettings": "@Config/Quality" } },
            { "QualitySettingsSelector": { "QualityEntries": [
                { "AndroidQuality": "Low_Android", "ManagedObjects": ["@./Plain"] },
                { "AndroidQuality": "High_Android", "ManagedObjects": ["@./Rich"] } ] } } ],
        "children": { "Plain": { "active": false }, "Rich": {} } })");
    // Plain starts inactive and Rich active, so both have to change for the test to pass.
    QualitySettingsManager::Main->CurrentPlatformQualityIndex = int(AndroidQualitySettings::Low_Android);
    Pass(0.3f);
    EXPECT_TRUE(scenery.FindChild("Plain")->IsActive());
    EXPECT_FALSE(scenery.FindChild("Rich")->IsActive());
}

TEST_F(SmallComponents, ASingletonThatIsMadeOnDemandOutlivesItsScene)
{
    // The Ref turns false when its object is destroyed, which lets the test watch the singleton
    // without keeping it alive.
    const Ref<Lighthouse> made = &Lighthouse::Instance();
    EXPECT_TRUE(made->AutoInitialized);
    EXPECT_TRUE(logged.Has("Auto initialization of singleton Lighthouse not allowed."));
    Scene::LoadAlone("");
    Pass(0.1f);
    EXPECT_TRUE(made);
    Lighthouse::DestroyInstance();
    Pass(0.1f);
    EXPECT_FALSE(made || Lighthouse::DoesInstanceExist());
}

TEST_F(SmallComponents, OneSceneMayTakeThePlaceOfAllThatIsLoaded)
{
    const Ref<SceneObject> before = &Make(R"({ "components": [{ "AutoLoadScene": { "sceneName": "Demo" } }] })");
    Pass(0.1f);
    // The object that asked for the scene belonged to the old one and must have gone with it.
    EXPECT_FALSE(before);
    EXPECT_EQ(Scene::Active().Name(), "Demo");
}

TEST_F(SmallComponents, RemoteContentCanBeSetUpWithoutTheStartUpQueue)
{
    Make(R"({ "components": [{ "DLCInitializerExample": { "_initializeOnStart": true } }] })");
    Pass(0.2f);
    EXPECT_TRUE(logged.Has("Ready!") && logged.Has("Initialization Complete")) << logged.Text();
}
