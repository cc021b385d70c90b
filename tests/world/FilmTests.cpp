/*
 * Checks how an interstitial drives its timeline stages and who appears in them. The fixture
 * builds one scene from JSON, in which the film and its stage manager share the object "Stages"
 * and one stage, "Drive", has two tracks bound to two placeholders. Replacements have to be set
 * before PlayInterstitial, and Pass then moves time on so that the effects can be read from the
 * tracks.
 */
#include "engine/content/TemplateReader.h"
#include "engine/ui/UiRect.h"
#include "engine/view/Animator.h"
#include "engine/view/Timeline.h"
#include "items/Board.h"
#include "items/view/BaseItemRendererScript.h"
#include "world/films/Interstitial.h"
#include "world/films/TimelineStageManager.h"

namespace
{
class Film : public Board
{
protected:
    Film()
    {
        constexpr const char* file = R"({
          "components": [{ "Interstitial": { "timelineStageManager": "@./Stages", "root": "@./Stages" } }],
          "children": { "Anchor": {}, "Stages": {
            "components": [{ "Timeline": { "duration": 9 } },
              { "TimelineStageManager": { "timelineStages": ["@./Drive"], "bindingProxies": ["@./First", "@./Second"] } }],
            "children": { "First": {}, "Second": {}, "Drive": { "components": [{ "Timeline": { "duration": 9,
              "tracks": [{ "bound": "@../First" }, { "bound": "@../Second" }] } }] } } } } })";
        film = Instantiate(TemplateReader::Read("Tests/Film", "Film", Json::parse(file))).Find<Interstitial>();
        stages = film->timelineStageManager;
        drive = stages->timelineStages[0];
    }

    Interstitial* film;
    TimelineStageManager* stages;
    Timeline* drive;
};
}

TEST_F(Film, ATruckIsPlayedByItsCopyAndAMissingOneByNobody)
{
    const BaseItemScript& truck = Place("FoodTruck", {2, 2});
    const BaseItemScript& cook = Place("Gorm", {5, 5});
    Pass(0.1f);
    SceneObject* anchor = film->Object().FindChild("Anchor");
    // The empty first field still leads to track 0, and track 1 ends up bound to "empty proxy".
    film->truckBindings = {{"", truck.uniqueId, true, anchor}}; // and none for the second placeholder
    film->PlayInterstitial();
    // The anchor moves only after the start, so equal positions below mean that the copy stands
    // where the anchor is now.
    anchor->SetPosition({7, 0, 1});
    Pass(0.1f);
    EXPECT_FALSE(truck.Renderer()->Visible());
    EXPECT_FALSE(cook.Renderer()->Visible()) << "who else should drive?";
    EXPECT_TRUE(drive->tracks[0].bound->IsActiveInHierarchy());
    EXPECT_EQ(drive->tracks[0].bound->Position(), anchor->Position());
    EXPECT_EQ(drive->tracks[1].bound->Name(), "empty proxy");

    // Two proxies make 0 and 1 the valid indices; 2 is the first one beyond them and must be
    // logged.
    stages->ApplyBindingReplacementToAllStages(2, nullptr);
    EXPECT_TRUE(logged.Has("binding index [2] is not valid"));
}

TEST_F(Film, StagesAreSteeredByTheirNumbers)
{
    film->PlayInterstitial();
    // The list holds a single stage, number 0, so 1 names none, while -1 means the manager's own
    // timeline.
    stages->PlayStage(1);
    EXPECT_FALSE(stages->Find<Timeline>()->IsPlaying());
    stages->PlayStage(-1);
    EXPECT_TRUE(stages->Find<Timeline>()->IsPlaying());

    // The half second spent paused must not count: with it the time would be near 1.5, outside the
    // tolerance around 1.
    stages->PauseStage(0);
    Pass(0.5f);
    stages->ResumeStage(0);
    stages->StopStageDelayed(0);
    Pass(2);
    EXPECT_FALSE(drive->IsPlaying());
    EXPECT_NEAR(drive->Time(), 1, 0.11);
}

TEST_F(Film, WhoTakesAPartActsItWithItsOwnAnimator)
{
    SceneObject& actor = SceneObject::Create("Actor");
    UiRect::Of(actor); // its motion then shows in its scale
    actor.Add<Animator>().motions = {{"Honk", "Pop", 1}};
    drive->tracks[0].cues.emplace_back().fires = "Honk";
    stages->ApplyBindingReplacementToAllStages(0, &actor);
    film->PlayInterstitial();
    Pass(0.3f);
    EXPECT_NE(actor.LocalScale(), glm::vec3(1));
}
