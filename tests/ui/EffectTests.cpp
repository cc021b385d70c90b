/*
 * Builds small scenes from JSON, moves the engine's time on by hand and checks what the components
 * did to pictures, transforms and lifetimes. The scene tests mostly follow one path: Make turns
 * text into live objects, Engine::Step passes a chosen number of seconds, and the result is read
 * from the objects, so expected values can be worked out from speed and time. The engine is state
 * shared by the tests, which is why the fixture resets it after each of its own. Tiling and letter
 * case are checked on plain values, without a scene.
 */
#include "Logged.h"
#include "engine/Engine.h"
#include "engine/content/TemplateReader.h"
#include "engine/scene/Scene.h"
#include "engine/ui/Button.h"
#include "engine/ui/Image.h"
#include "engine/ui/Label.h"
#include "engine/ui/UiCanvas.h"
#include "engine/view/Camera.h"
#include "engine/view/Picture.h"
#include "ui/binding/CultureInfo.h"
#include "ui/binding/GenericView.h"
#include "world/CameraShake.h"

namespace
{
class SmallEffects : public testing::Test
{
protected:
    ~SmallEffects() override { Engine::Reset(); }

    // Gives back a reference to an object the engine keeps, so it must not be used once that
    // object may have been destroyed. Tests that wait for an object to vanish hold a Ref, which
    // turns false then.
    static SceneObject& Make(const char* json, SceneObject* parent = nullptr)
    {
        return Instantiate(TemplateReader::Read("Tests/Effect", "Effect", Json::parse(json)), parent);
    }
};
}

TEST_F(SmallEffects, AFlipbookGoesRowByRowFromTheTop)
{
    const Picture& picture = *Make(R"({ "components": [ "Picture", "RenderQuadScript", { "TextureSheetAnimationScript":
        { "RenderQuad": "@/", "_tilesX": 4, "_tilesY": 2, "_framesCount": 8, "_fps": 10 } } ] })")
                                  .Find<Picture>();
    // At 10 frames a second, 0.55 s is 5.5 frames, the middle of frame 5, so rounding cannot tip
    // it into a neighbour. With four columns, frame 5 is column 1 of the second row, and offsets
    // count from the bottom, so that row has y 0.
    Engine::Step(0.55f);
    EXPECT_EQ(picture.part.offset, glm::vec2(0.25f, 0));
    EXPECT_EQ(picture.part.size, glm::vec2(0.25f, 0.5f));
    // Now 8.5 frames have passed; with 8 in the sheet this wraps to frame 0, column 0 of the top
    // row, whose y is 0.5.
    Engine::Step(0.3f);
    EXPECT_EQ(picture.part.offset, glm::vec2(0, 0.5f));
}

TEST_F(SmallEffects, ASpriteRepeatsBeyondItsEdges)
{
    std::vector<float> corners;
    // A width of 200 shows the sprite twice, so a copy is 100 wide. The part begins a quarter
    // before the sprite's edge, which puts that edge at 10 + 25 = 35. One more copy is needed to
    // the left, at -65, and the one at 135 reaches past the end at 210.
    SheetPart{{-0.25f, 0}, {2, 1}}.Tile({10, 0}, {200, 50},
                                        [&](glm::vec2 corner, glm::vec2 size)
                                        {
                                            corners.push_back(corner.x);
                                            EXPECT_EQ(size, glm::vec2(100, 50));
                                        });
    EXPECT_THAT(corners, testing::ElementsAre(-65, 35, 135));
}

TEST_F(SmallEffects, ThingsFollowTheCamera)
{
    // Second's camera is disabled, so Eye's is the enabled one for the sign and the glow to
    // follow, while Second itself must take over its parent's size of 9.
    const SceneObject& scene = Make(R"({ "children": {
        "Eye": { "position": [10, 0, 0], "rotation": [30, 45, 0], "components": [ { "Camera": { "orthographicSize": 9 } } ],
                 "children": { "Second": { "components": [ { "Camera": { "enabled": false } }, "LockCameraParamsToParent" ] } } },
        "Sign": { "components": [ "BillBoard" ] },
        "Glow": { "components": [ { "CameraFacingOffset": { "ZOffset": 2 } } ] } } })");
    Engine::Step(0.1f);
    EXPECT_EQ(scene.FindChild("Sign")->Rotation(), scene.FindChild("Eye")->Rotation());
    // The glow starts at the origin with the camera at x = 10, so an offset of 2 towards the
    // camera gives (2, 0, 0). The path shows that the component has put a LookAtPivot between the
    // glow and its old parent.
    EXPECT_NEAR(glm::distance(scene.FindChild("LookAtPivot/Glow")->Position(), glm::vec3(2, 0, 0)), 0, 0.001f);
    EXPECT_EQ(scene.FindChild("Eye/Second")->Find<Camera>()->orthographicSize, 9);
}

TEST_F(SmallEffects, EachIsWhereItShouldBeAfterItsTime)
{
    using Measure = float (*)(const SceneObject&);
    // These lambdas capture nothing, so they convert to plain function pointers and can sit in the
    // table beside their case.
    const Measure scale = [](const SceneObject& object) { return object.LocalScale().x; };
    const Measure place = [](const SceneObject& object) { return object.Position().x; };
    const Measure alpha = [](const SceneObject& object) { return object.Find<Picture>()->tint.a; };
    const Measure width = [](const SceneObject& object) { return object.Find<Picture>()->squash.x; };
    const Measure spin = [](const SceneObject& object) { return object.Find<Picture>()->spin; };
    const Measure flow = [](const SceneObject& object) { return object.Find<Picture>()->part.offset.y; };
    // The effect is pasted into a JSON array, so it may be a bare name, an object, or several
    // entries parted by commas. Some wanted values are direct sums: a fade has lost 0.75 of its
    // alpha after 0.75 s, and a turn of 60 degrees leaves cos 60 = 0.5 of the width. Pulses are
    // measured at their peak and again when they are over.
    const struct
    {
        const char* effect;
        float seconds;
        Measure measure;
        float wanted;
    } cases[] = {{R"("SpawnSceneObjectScale")", 0.85f, scale, 1.2f},
                 {R"("SpawnSceneObjectScale")", 2, scale, 1},
                 {R"({ "PulseSceneObjectScale": { "scaleFactor": 2 } })", 0.5f, scale, 2},
                 {R"({ "PulseSceneObjectScale": { "scaleFactor": 2 } })", 1.02f, scale, 1},
                 {R"({ "PinataAnimation": { "targetPosition": [1, 0, 0] } })", 0.25f, place, 0.5f},
                 {R"({ "PinataAnimation": { "targetPosition": [1, 0, 0] } })", 1, place, 1},
                 {R"({ "FadeOverTime": { "fadeTime": 0 } })", 0.75f, alpha, 0.25f},
                 {R"({ "ConstantRotation": { "speed": 60 } })", 1, width, 0.5f},
                 {R"({ "RotateGlowScript": { "speed": 2 } })", 1, spin, 2},
                 {R"("Image", { "PulseObjectBetweenColors": { "scaleFactor": 2 } })", 0.5f, scale, 2},
                 {R"("AnimatedUVs")", 1, flow, 0.5f}};
    for (const auto& [effect, seconds, measure, wanted] : cases)
    {
        // Picture comes first for all cases, since several measures read it without a null check.
        // Doubled braces are how fmt writes a single one.
        const SceneObject& object = Make(fmt::format(R"({{ "components": [ "Picture", {} ] }})", effect).c_str());
        // Small steps let effects that build on their previous frame run as in play. Adding up
        // floats can bring one step more or less, which the tolerance of 0.05 below absorbs.
        for (float time = 0; time < seconds; time += 0.005f)
            Engine::Step(0.005f);
        EXPECT_NEAR(measure(object), wanted, 0.05f) << effect << " after " << seconds;
    }
}

TEST_F(SmallEffects, ALandscapePassesByAndBeginsAnewBehindTheScreen)
{
    const SceneObject& scene = Make(R"({ "components": [
            { "UIScrollingBG": { "road": "@./Road", "bg": "@./Hills", "scrollSpeedRoad": 0.5, "scrollSpeedBg": 0.1 } } ],
        "children": { "Road": { "components": ["Image"] }, "Hills": { "components": ["Image"] },
                      "Clouds": { "position": [7, 0, 0], "components": [ { "UIScrollingBackground": { "scrollSpeed": 640 } } ] } } })");
    // Reading also moves time on by half a second, so each call is one step of the landscape: 0.5
    // * 0.5 = 0.25 for the road, 0.1 * 0.5 = 0.05 for the hills and 640 * 0.5 = 320 for the
    // clouds.
    const auto places = [&]
    {
        Engine::Step(0.5f);
        return glm::vec3(scene.FindChild("Road")->Find<Image>()->part.offset.x,
                         scene.FindChild("Hills")->Find<Image>()->part.offset.x,
                         scene.FindChild("Clouds")->Position().x);
    };
    // Taken after one step already, so the checks below compare distances and do not depend on
    // where the offsets began.
    const glm::vec3 first = places();
    bool beganAnew = false;
    for (int step = 1; step <= 4; ++step)
    {
        const glm::vec3 now = places();
        EXPECT_NEAR(now.x - first.x, 0.25f * float(step), 0.001f);
        EXPECT_NEAR(now.y - first.y, 0.05f * float(step), 0.001f);
        // The clouds stay in a span of 1280 that begins at their own starting place, 7, and not at
        // zero.
        EXPECT_TRUE(now.z >= 7 && now.z < 1287) << now.z;
        // Four steps of 320 make exactly one span, so a jump back must show up. From 327 the
        // places are 647, 967, 7 and 327.
        beganAnew = beganAnew || now.z < first.z;
    }
    EXPECT_TRUE(beganAnew);
    // After a whole span the clouds are back at first.z, so this fifth step expects 320 more, less
    // 1280 if that would reach the end of the span.
    EXPECT_NEAR(places().z, first.z + 320 - (first.z + 320 >= 1287 ? 1280.f : 0.f), 0.5f);
}

TEST_F(SmallEffects, WhatBelongsToAButtonIsAsPaleAsTheButton)
{
    const SceneObject& scene = Make(R"({ "children": {
        "Buy": { "components": [ "Button", { "SetChildrenToButtonColor": { "textsToSet": ["@../Price"], "imagesToSet": ["@../Coin"] } } ] },
        "Price": { "components": ["Label"] }, "Coin": { "components": ["Image"] } } })");
    Button& button = *scene.FindBelow<Button>();
    for (const bool isOn : {true, false})
    {
        // The colours are copied during a step, so one has to follow the change before the label
        // and image are read.
        button.SetInteractable(isOn);
        Engine::Step(0.1f);
        EXPECT_EQ(scene.FindBelow<Label>()->color, isOn ? Color(1, 1, 1, 1) : button.disabledColor);
        EXPECT_EQ(scene.FindBelow<Image>()->color, isOn ? Color(1, 1, 1, 1) : button.disabledColor);
    }
}

TEST_F(SmallEffects, APulseThatIsStartedTwiceStillEndsAtItsOwnSize)
{
    SceneObject& object = Make(R"({ "scale": [2, 2, 2], "components": [ { "PulseObject": { "transformToPulse": "@/" } },
        { "MessageToZimbrelEvent": { "OnActivate": ["@/ StartPulsing"], "OnDeactivate": ["@/ StopPulsing"] } } ] })");
    // The message component was listed last, so it is the last one here. Calling it by name sends
    // Activate and Deactivate through its events to StartPulsing and StopPulsing, as in a scene.
    Component& step = *object.Components().back();
    CallByName(step, "Activate");
    Engine::Step(0.25f);
    EXPECT_NEAR(object.LocalScale().x, 5, 0.01f);
    // The second start comes while the object is swollen to 5. Were that size remembered as its
    // own, stopping would leave it at 5 and not at 2.
    CallByName(step, "Activate");
    CallByName(step, "Deactivate");
    Engine::Step(0.25f);
    // Compared exactly: the remembered size is put back, not approached.
    EXPECT_EQ(object.LocalScale().x, 2);
}

TEST_F(SmallEffects, AFollowerKeepsItsPlaceBesideOneThatTurnsAndTrembles)
{
    const SceneObject& scene = Make(R"({ "children": {
        "Shadow": { "components": [ { "FollowObject":
            { "ObjectToFollow": "@../Leader", "WorldOffset": [0, 1, 0], "LocalOffset": [2, 0, 0] } } ] },
        "Leader": { "position": [5, 0, 5], "rotation": 180, "components": [ "CameraShake" ] } } })");
    const SceneObject &leader = *scene.FindChild("Leader"), &shadow = *scene.FindChild("Shadow");
    const glm::vec3 home(5, 0, 5);
    // The fields are static, so they are set on the class and reach the Leader's component without
    // a lookup.
    CameraShake::shakeDuration = CameraShake::shakeAmount = 0.5f;
    Engine::Step(0.1f);
    EXPECT_THAT(glm::distance(leader.Position(), home), testing::AllOf(testing::Gt(0), testing::Le(0.5f)));
    // The leader's half turn makes the local offset of 2 into -2 on x, while the world offset of 1
    // on y is left unturned. The place is measured from the trembling leader, not from its home,
    // so the follower must use the position of this same step.
    EXPECT_NEAR(glm::distance(shadow.Position(), leader.Position() + glm::vec3(-2, 1, 0)), 0, 0.001f);
    // Together with the first step this makes 0.8 s, well past the shake of 0.5 s. The leader must
    // then be exactly at home, with no drift left over.
    for (int frame = 0; frame < 7; ++frame)
        Engine::Step(0.1f);
    EXPECT_EQ(leader.Position(), home);
}

TEST_F(SmallEffects, WhatIsShortLivedGoesInTime)
{
    // The flag says whether the object should be gone at the end. The last case has no target set
    // and must stay.
    const std::pair<const char*, bool> cases[] = {
        {R"({ "DieAfterTime": { "lifetime": 1 } })", true},
        {R"({ "DestroySelfAfterSeconds": { "lifetime": 1 } })", true},
        {R"("Image", { "ImageAnimation": { "sprites": ["Coin", "Lock"], "destroyOnEnd": true } })", true},
        {R"({ "PinataAnimation": { "targetPosition": [9, 0, 0], "holdTime": 1 } },
            { "DestroyAfterReachingLocation": { "targetPosition": [9, 0, 0] } })",
         true},
        {R"("DestroyAfterReachingLocation")", false}};
    for (const auto& [effects, goes] : cases)
    {
        const Ref<SceneObject> object = &Make(fmt::format(R"({{ "components": [ {} ] }})", effects).c_str());
        for (int frame = 1; frame <= 14; ++frame)
        {
            Engine::Step(0.1f);
            // Going too early fails as well: through frame 9, or 0.9 s, the object must still be
            // there. The limit is loose by a few frames because summed steps of 0.1 need not hit
            // one second exactly.
            EXPECT_TRUE(object || frame > 9) << effects;
        }
        EXPECT_EQ(!object, goes) << effects;
    }
}

TEST_F(SmallEffects, AMapIconHidesWhileItIsInside)
{
    // Pin and Other both lie inside the legend and differ in the tag, so Other shows that only
    // tagged icons are hidden.
    const SceneObject& map = Make(R"({ "children": {
        "Legend": { "rect": { "anchor": "center", "size": [100, 100] }, "components": [ "HideMapIcon" ] },
        "Pin": { "tag": "MapIcon", "rect": { "anchor": "center", "size": [10, 10] }, "components": [ "Image" ] },
        "Other": { "rect": { "anchor": "center", "size": [10, 10] }, "components": [ "Image" ] } } })",
                                  &SceneObject::Create("Canvas").Add<UiCanvas>().Object());
    SceneObject& pin = *map.FindChild("Pin");
    Engine::Step(0.1f);
    Engine::Step(0.1f);
    EXPECT_FALSE(pin.Find<Image>()->IsEnabled());
    EXPECT_TRUE(map.FindChild("Other")->Find<Image>()->IsEnabled());
    // The legend reaches 50 from the centre and the pin 5 more, so at 300 they are clear of each
    // other.
    pin.SetLocalPosition({300, 0, 0});
    Engine::Step(0.1f);
    EXPECT_TRUE(pin.Find<Image>()->IsEnabled());
}

TEST_F(SmallEffects, AnUnknownAddressLeavesThePicture)
{
    // The first pair is spelled out because the element type of the list is deduced from it; the
    // braced ones then convert.
    for (const auto& [address, shown] : {std::pair("Coin", "Coin"), {"🍅", "🍅"}, {"NoSuchDrawing", "Lock"}})
    {
        // Made anew for each case and before the scene, so the count covers this address alone.
        const Logged logged;
        SceneObject& object = Make(R"({ "components": [ { "GenericView": { "property": "manual SceneObject" } } ],
            "children": { "Icon": { "components": [ { "Image": { "sprite": "Lock" } },
                { "AddressedSpriteView": { "property": "parent SceneObject.Name" } } ] } } })");
        // The name of the target object is the address: the icon's view reads it through the
        // parent's GenericView.
        object.Find<GenericView>()->SetManualTarget(&SceneObject::Create(address));
        Engine::Step(0.1f);
        EXPECT_EQ(object.FindBelow<Image>()->sprite.name, shown) << logged.Text();
        // The comparison gives 1 when the picture could not be found and 0 otherwise, so a failure
        // must be logged once and a success not at all.
        EXPECT_EQ(logged.Count("Failed to load sprite"), std::string(address) != shown) << logged.Text();
    }
}

TEST_F(SmallEffects, WhatIsKeptOutlivesItsSceneButNotTheGame)
{
    Scene::Load("");
    const Ref<SceneObject> kept = &SceneObject::Create("Kept"), other = &SceneObject::Create("Other");
    Scene::Keep(*kept);
    // Loaded twice, since an object that is kept must survive further changes too, not just the
    // next one.
    Scene::LoadAlone("");
    Scene::LoadAlone("");
    EXPECT_TRUE(kept && kept->IsActiveInHierarchy());
    EXPECT_FALSE(other);
    // The fixture resets again afterwards, so a second reset in a row has to work.
    Engine::Reset();
    EXPECT_FALSE(kept);
}

TEST(CultureInfo, CasingFollowsTheLanguage)
{
    EXPECT_EQ(CultureInfo{"de"}.ToUpper("grüne Limette"), "GRÜNE LIMETTE");
    // Turkish pairs i with İ and ı with I, where other languages pair i with I. In UTF-8 these
    // letters differ in length, so the result cannot be written over the input byte by byte.
    EXPECT_EQ(CultureInfo{"tr-TR"}.ToUpper("incir ılık"), "İNCİR ILIK");
    EXPECT_EQ(CultureInfo{"tr-TR"}.ToLower("İNCİR ILIK"), "incir ılık");
}
