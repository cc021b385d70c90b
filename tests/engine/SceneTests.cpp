/*
 * Checks the life of scene objects, their components and routines by what they tell. A Teller
 * appends its word and a letter for each callback to the shared string told, Guard and the
 * routines append words, and most tests compare the result with the order they expect.
 * Engine::Step drives the frames by hand. SetUp empties told and TearDown resets the engine, so
 * that one test leaves nothing to the next.
 */
#include "engine/Engine.h"
#include "engine/content/Content.h"
#include "engine/core/Clock.h"
#include "engine/core/Event.h"
#include "engine/core/Types.h"
#include "engine/scene/ObjectUniqueName.h"
#include "engine/scene/SceneObject.h"
#include "engine/scene/SceneSearch.h"

#include <gtest/gtest.h>

namespace SceneTests
{
std::string told; // what the components of this file tell, in order

// Writes c, e, s, f, d and x for created, enabled, started, frame, disabled and destroyed, so "af
// " is a frame of the Teller whose word is a. onFrame and onEnd run after their letter is written.
class Teller : public Component
{
public:
    std::string word;
    Ref<SceneObject> friendly;
    std::vector<Ref<Teller>> others;
    std::function<void()> onFrame, onEnd;

    DESCRIBE(Teller, (Component), (word, friendly, others))

protected:
    void OnCreated() override { Tell("c"); }
    void OnEnabled() override { Tell("e"); }
    void OnStart() override { Tell("s"); }
    void OnFrame() override
    {
        Tell("f");
        if (onFrame)
            onFrame();
    }
    void OnDisabled() override { Tell("d"); }
    void OnDestroyed() override
    {
        Tell("x");
        if (onEnd)
            onEnd();
    }

private:
    void Tell(const char* what) { told += word + what + " "; }
};

class SceneTest : public testing::Test
{
protected:
    void SetUp() override { told.clear(); }
    void TearDown() override { Engine::Reset(); }

    static Teller& Add(const std::string& word, SceneObject* parent = nullptr)
    {
        SceneObject& object = SceneObject::Create(word, parent);
        // Switched off while the Teller is added, because OnCreated and OnEnabled would otherwise
        // run before word is set and tell bare letters.
        object.SetActive(false);
        Teller& teller = object.Add<Teller>();
        teller.word = word;
        object.SetActive(true);
        return teller;
    }
};
}
REGISTER_TYPE(SceneTests::Teller)
using namespace SceneTests;

TEST_F(SceneTest, CallbacksComeInOrder)
{
    SceneObject& root = SceneObject::Create("Root");
    root.SetActive(false);
    Teller& a = Add("a", &root);
    Teller& b = Add("b", &a.Object());
    EXPECT_EQ(told, "");
    root.SetActive(true);
    EXPECT_EQ(told, "ac bc ae be ");

    told.clear();
    b.SetEnabled(false);
    Engine::Step(0.1f);
    b.SetEnabled(true);
    // b misses the frame while it is disabled, so its OnStart is still owed; it comes in the next
    // step, ahead of both OnFrame calls.
    EXPECT_EQ(told, "bd as af be ");

    told.clear();
    Engine::Step(0.1f);
    root.SetActive(false);
    root.SetActive(true);
    EXPECT_EQ(told, "bs af bf ad bd ae be ");
}

TEST_F(SceneTest, WhatDestroysItselfInItsOwnFrameStaysReadableUntilTheEnd)
{
    Teller& a = Add("a");
    Ref<Teller> reference = &a;
    bool wasReadable = false, isFound = true;
    a.onFrame = [&]
    {
        // Destroy only marks the object: searches leave it out at once, while references to it
        // hold until the step ends.
        Destroy(&a.Object());
        wasReadable = reference && reference->word == "a" && a.Object().Name() == "a";
        isFound = Scene::FindFirst<Teller>() != nullptr;
    };
    Engine::Step(0.1f);
    EXPECT_TRUE(wasReadable);
    EXPECT_FALSE(isFound);
    EXPECT_FALSE(reference);
    EXPECT_EQ(told, "ac ae as af ad ax ");
    EXPECT_THROW(reference->word.clear(), std::logic_error);
}

TEST_F(SceneTest, DestroyedNowMeansGoneButNotFreed)
{
    Teller& a = Add("a");
    Ref<Teller> reference = &a;
    a.onFrame = [&]
    {
        // DestroyNow empties references at once, yet the memory has to stay until this callback,
        // which still runs in it, has returned.
        DestroyNow(&a.Object());
        EXPECT_FALSE(reference);
        EXPECT_EQ(a.word, "a");
    };
    Engine::Step(0.1f);
    EXPECT_EQ(told, "ac ae as af ad ax ");
}

TEST_F(SceneTest, AFailingCallbackStopsNobodyElse)
{
    Add("a").onFrame = [] { throw std::runtime_error("broken"); };
    Add("b");
    std::string log;
    auto listening = Log::Listen([&](const LogEntry& entry) { log += entry.message; });
    Engine::Step(0.1f);
    EXPECT_NE(told.find("bf"), told.npos);
    EXPECT_EQ(log, "Teller of a failed in OnFrame: broken");
}

TEST_F(SceneTest, CopiesKeepTheirReferencesInside)
{
    Teller& outside = Add("o");
    Teller& a = Add("a");
    Teller& b = Add("b", &a.Object());
    a.friendly = &b.Object();
    a.others = {&b, &outside};

    Teller& copy = Instantiate(a);
    EXPECT_EQ(copy.Name(), "a");
    // References into the copied tree now lead to their counterparts in the copy, while the one to
    // outside still leads to the original.
    EXPECT_EQ(copy.friendly, copy.Object().FindChild("b"));
    EXPECT_EQ(copy.others[0]->Object().Parent(), &copy.Object());
    EXPECT_EQ(copy.others[1], &outside);
}

TEST_F(SceneTest, PlacementFollowsTheTree)
{
    SceneObject& parent = SceneObject::Create("Parent");
    SceneObject& child = SceneObject::Create("Child", &parent);
    parent.SetLocalPosition({10, 0, 0});
    parent.SetLocalRotation(glm::angleAxis(glm::radians(90.f), glm::vec3(0, 1, 0)));
    parent.SetLocalScale(2);
    child.SetLocalPosition({1, 0, 0});
    // The scale makes (1, 0, 0) into (2, 0, 0), the quarter turn about y makes that (0, 0, -2),
    // and the parent's place adds 10 to x.
    EXPECT_LT(glm::distance(child.Position(), glm::vec3(10, 0, -2)), 1e-5f);
    child.SetParent(nullptr);
    EXPECT_LT(glm::distance(child.LocalPosition(), glm::vec3(10, 0, -2)), 1e-5f);
    EXPECT_EQ(child.GetScenePath(), "Child/");
}

namespace
{
struct Guard
{
    ~Guard() { told += "guard "; }
};

// With 0 frames it fails without having waited, and the exception comes out of the co_await in
// Story.
Routine Inner(int frames)
{
    for (int i = 0; i < frames; ++i)
        co_await NextFrame();
    told += "inner ";
    if (frames == 0)
        throw std::runtime_error("inner failure");
}

Routine Story(Ref<Teller> teller)
{
    Guard guard;
    told += "begin ";
    co_await Inner(1);
    co_await Seconds(0.25f);
    told += "later ";
    try
    {
        co_await Inner(0);
    }
    catch (const std::runtime_error&)
    {
        told += "caught ";
    }
    // The object lives until the step ends, so the routine goes on to its next co_await and is
    // destroyed there; "never " would show that it was resumed.
    Destroy(&teller->Object());
    told += "still ";
    co_await NextFrame();
    told += "never ";
}
}

TEST_F(SceneTest, RoutinesTellTheirStoryAndEndWithTheirObject)
{
    Teller& a = Add("");
    // A disabled component still runs its routine, and it adds no s, f or d between the words.
    a.SetEnabled(false);
    told.clear();
    const RoutineHandle handle = a.Run(Story(&a));
    EXPECT_EQ(told, "begin ");
    Engine::Step(0.1f);
    EXPECT_EQ(told, "begin inner ");
    // The 0.25 seconds begin in the step that told "inner ": two more steps make 0.2, which is too
    // little, and the third makes 0.3.
    Engine::Step(0.1f);
    Engine::Step(0.1f);
    EXPECT_EQ(told, "begin inner ");
    EXPECT_TRUE(handle.IsRunning());
    Engine::Step(0.1f);
    EXPECT_EQ(told, "begin inner later inner caught still guard x ");
    EXPECT_FALSE(handle.IsRunning());
    Engine::Step(0.1f);
}

namespace
{
Routine EndComponentThenObject(Ref<Teller> teller)
{
    co_await EndOfFrame();
    SceneObject& object = teller->Object();
    Destroy(teller.Get());
    // The Destroy before has only marked the component; its object takes it along now, and it must
    // not be ended a second time later.
    DestroyNow(&object);
}
}

TEST_F(SceneTest, WhatEndsAfterThePictureEndsOnce)
{
    Teller& a = Add("a");
    a.Run(EndComponentThenObject(&a));
    Engine::Step(0.1f);
    Engine::Step(0.1f); // the sanitizer would find a component that is still waited for
    EXPECT_EQ(told, "ac ae as af ad ax ");
}

namespace
{
Routine EndChildThenParent(Ref<Teller> child)
{
    co_await EndOfFrame();
    SceneObject* parent = child->Object().Parent();
    Destroy(&child->Object());
    DestroyNow(parent);
}
}

TEST_F(SceneTest, WhoDiesBesideItsParentStillKnowsIt)
{
    Teller& parent = Add("p");
    Teller& child = Add("c", &parent.Object());
    std::string path;
    child.onEnd = [&] { path = child.Object().GetScenePath(); };
    // Runs on a third object, since a routine ends with its object and this one destroys the
    // parent and the child.
    SceneObject::Create("Else").Add<Teller>().Run(EndChildThenParent(&child));
    Engine::Step(0.1f);
    EXPECT_EQ(path, "p/c/") << "before the parent's memory is freed";
}

TEST_F(SceneTest, ADestroyedRootAsksNothingOfItsScene)
{
    Scene& scene = Scene::Load("");
    Add("first");
    Teller& second = Add("second");
    int place = 0;
    bool isTemplate = true;
    second.onEnd = [&]
    {
        place = second.Object().SiblingIndex();
        isTemplate = second.Object().IsTemplate();
    };
    Destroy(&second.Object());
    // second is marked but not yet gone when its scene is unloaded, so its place among the roots
    // must be known without asking the scene.
    Scene::Unload(scene);
    Engine::Step(0.1f); // the sanitizer would find a scene that is still asked
    EXPECT_EQ(place, 1);
    EXPECT_FALSE(isTemplate);
}

namespace
{
Routine WaitForWhatIsGone(Ref<Teller> gone)
{
    const Guard guard;
    // Following the dead reference throws inside the condition. That ends the routine, so the
    // further steps don't ask again and one error is logged.
    co_await Until([=] { return gone->word == "back"; });
    told += "never ";
}
}

TEST_F(SceneTest, AConditionThatFailsEndsItsRoutineAndIsToldOnce)
{
    Teller& gone = Add("gone");
    const RoutineHandle waiting = Add("a").Run(WaitForWhatIsGone(&gone));
    DestroyNow(&gone.Object());
    told.clear();
    int errors = 0;
    const auto listening = Log::Listen([&](const LogEntry&) { ++errors; });
    for (int i = 0; i < 3; ++i)
        Engine::Step(0.1f);
    EXPECT_EQ(errors, 1);
    EXPECT_FALSE(waiting.IsRunning());
    EXPECT_TRUE(told.starts_with("as af guard ")) << told;
}

TEST_F(SceneTest, ARoutineCanBeStoppedAndNeedsAnActiveObject)
{
    Teller& a = Add("a");
    told.clear();
    RoutineHandle handle = a.Run(Story(&a));
    handle.Stop();
    EXPECT_EQ(told, "begin guard ");
    a.Run(Story(&a));
    a.Object().SetActive(false);
    // On an inactive object the routine doesn't even begin: the handle isn't running and no third
    // "begin " is told.
    EXPECT_FALSE(a.Run(Story(&a)).IsRunning());
    EXPECT_EQ(told, "begin guard begin ad guard ");
}

TEST_F(SceneTest, TimeScaleZeroStopsFixedStepsButNotFrames)
{
    Add("a");
    Engine::Step(0.1f);
    Clock::timeScale = 0;
    const double time = Clock::time;
    told.clear();
    Engine::Step(0.1f);
    EXPECT_EQ(told, "af ");
    EXPECT_EQ(Clock::time, time);
}

TEST_F(SceneTest, ANameGoesWithAnObjectThatWasNeverActive)
{
    SceneObject& menu = SceneObject::Create("Menu");
    SceneObject& button = SceneObject::Create("Button", &menu);
    // Switched off before the component is added, so the component never becomes active; its name
    // must be found and forgotten all the same.
    button.SetActive(false);
    button.Add<ObjectUniqueName>().SetUniqueName("Free");
    EXPECT_EQ(ObjectUniqueName::GetObject("Free"), &button);
    Destroy(&menu);
    Engine::Step(0.1f, {});
    EXPECT_FALSE(ObjectUniqueName::Objects.contains("Free"));
}
