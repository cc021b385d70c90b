/*
 * Tests the queue that runs start-up steps, the manager that lets queues take turns, and the life
 * cycle that starts them when the game starts, pauses or comes back. Steps append their names to
 * one shared string, so a single comparison shows both what ran and in which order. Frames are
 * stepped by hand, and the tests settle the worker pool before they judge its results.
 */
#include "Logged.h"
#include "engine/Engine.h"
#include "engine/core/Pool.h"
#include "engine/core/Types.h"
#include "engine/scene/SceneObject.h"
#include "frame/startup/LifeCycleManager.h"
#include "frame/startup/StepRunners.h"

#include <gtest/gtest.h>

namespace StartupTests
{
std::string ran; // the names of the steps, in the order in which they ran

/// Takes part in start-up, going away and coming back.
class Step : public ExecutionStep, public IStartupStep, public IForegroundStep, public IBackgroundStep
{
public:
    // The queue learns through the overrides below where a step runs and whether it must be waited
    // for. A test sets isDone itself to end an asynchronous step.
    bool onWorker = false, isAsync = false, isDone = false;
    std::function<void()> work;

    bool StartupRequireMainThreadExecution() const override { return !onWorker; }
    bool StartupIsAsyncExecution() const override { return isAsync; }
    bool StartupIsAsyncExecutionCompleted() const override { return isDone; }
    void StartupExecution(ExecutionStepQueue&, const StepMetadata&) override { Do(); }
    void ResumeExecution(ExecutionStepQueue&, const StepMetadata&) override { Do(); }
    void BackgroundExecution(ExecutionStepQueue&, const StepMetadata&) override { Do(); }

    DESCRIBE(Step, (ExecutionStep), ())

private:
    void Do()
    {
        // One lock serves all steps, because they share the string and some append to it from
        // workers. It is released before the work, which may block: holding it would stop other
        // steps from even noting their names.
        static std::mutex lock;
        std::unique_lock guard(lock);
        ran += Name();
        guard.unlock();
        if (work)
            work();
    }
};

/// Only travels.
class OtherStep : public ExecutionStep
{
public:
    DESCRIBE(OtherStep, (ExecutionStep), ())
};

class StartupTest : public testing::Test
{
protected:
    void SetUp() override { ran.clear(); }
    void TearDown() override { Engine::Reset(); }

    static ExecutionStepQueue& Queue(const std::string& name = "Queue")
    {
        return SceneObject::Create(name).Add<ExecutionStepQueue>();
    }
    // The order of the calls is the order of the queue's list, which decides between steps that
    // are equally ready. A step's dependencies are not added to the list for it.
    template<class T = Step>
    static T& Add(ExecutionStepQueue& queue, const std::string& name, std::vector<ExecutionStep*> after = {})
    {
        T& step = SceneObject::Create(name).Add<T>();
        step.AssignedDependencies.assign(after.begin(), after.end());
        queue.ExecutionSteps.push_back(&step);
        return step;
    }
    static void Start(ExecutionStepQueue& queue, const StartExecutionArgs& args = {})
    {
        queue.StartExecution<StartupStepRunner>(args);
    }
    static void Frame() { Engine::Step(0.02f); }
    /// Frames until the workers have ended and the queue knows it.
    static void FrameAfterWorkers()
    {
        Pool::Settle();
        Frame();
    }
};
}
REGISTER_TYPE(StartupTests::Step)
REGISTER_TYPE(StartupTests::OtherStep)
using namespace StartupTests;
using State = ExecutionStepQueue::State;

TEST_F(StartupTest, StepsRunAfterThoseThatTheyNeedAndInTheOrderOfTheList)
{
    ExecutionStepQueue& queue = Queue();
    Step& c = Add(queue, "c");
    Step& a = Add(queue, "a");
    // It has no start-up part and so leaves no letter, but it passes on the dependency: b still
    // has to come after a.
    OtherStep& other = Add<OtherStep>(queue, "other", {&a});
    Add(queue, "b", {&other});
    c.AssignedDependencies = {&a};
    Start(queue);
    // First in the list, c must wait for a; then it goes ahead of b, which stands later. All of
    // this happens within Start, without a frame.
    EXPECT_EQ(ran, "acb");
    EXPECT_EQ(queue.CurrentState(), State::Finished);

    ran.clear();
    StartExecutionArgs reversed;
    // Now a waits for those that needed it. With nothing to wait for, c is first in the list, b
    // follows, and a comes last.
    reversed.RunReverseDependencyOrder = true;
    Start(queue, reversed);
    EXPECT_EQ(ran, "cba");
}

TEST_F(StartupTest, TwoWaitingStepsHoldUpAThird)
{
    ExecutionStepQueue& queue = Queue();
    Step& a = Add(queue, "a");
    Step& b = Add(queue, "b");
    a.isAsync = b.isAsync = true;
    Add(queue, "c");
    Start(queue);
    Frame();
    // Though c depends on neither, two unfinished asynchronous steps keep it back. As soon as b is
    // done it may run, while a still keeps the queue from finishing.
    EXPECT_EQ(ran, "ab");
    b.isDone = true;
    Frame();
    EXPECT_EQ(ran, "abc");
    EXPECT_EQ(queue.CurrentState(), State::Running);
    a.isDone = true;
    Frame();
    EXPECT_EQ(queue.CurrentState(), State::Finished);
}

TEST_F(StartupTest, AFailedStepCountsAsComplete)
{
    ExecutionStepQueue& queue = Queue();
    std::vector<StepStateChangedEventArgs::State> ends;
    const Subscription listening = queue.StepStateChanged.Add(
        [&](const StepStateChangedEventArgs& report)
        {
            if (report.StepState != StepStateChangedEventArgs::State::Executing)
                ends.push_back(report.StepState);
        });
    Step& main = Add(queue, "a");
    main.work = [] { throw std::runtime_error("broken"); };
    Step& worker = Add(queue, "b", {&main});
    worker.onWorker = true;
    worker.work = main.work;
    Add(queue, "c", {&worker});

    // A failure on the main thread reaches the caller of Start, yet the queue lives on and the
    // frames below take it further. The log is recorded only from here on, so the one "broken" it
    // counts is not from this call.
    EXPECT_THROW(Start(queue), std::runtime_error);
    const Logged logged;
    Frame();
    FrameAfterWorkers();
    FrameAfterWorkers();
    EXPECT_EQ(ran, "abc");
    EXPECT_EQ(logged.Count("broken"), 1);
    using enum StepStateChangedEventArgs::State;
    EXPECT_EQ(ends, (std::vector{FinishedWithException, FinishedWithException, Finished}));
}

TEST_F(StartupTest, WhatCanNotRunIsRefusedAndTheQueueStaysAsItWas)
{
    ExecutionStepQueue& queue = Queue();
    // Gives the message of the refusal, or an empty text if Start returned normally. An empty
    // queue is of the second kind: it is merely logged.
    const auto failure = [&]() -> std::string
    {
        try
        {
            Start(queue);
        }
        catch (const std::logic_error& error)
        {
            return error.what();
        }
        return "";
    };
    const Logged logged;
    EXPECT_EQ(failure(), "");
    EXPECT_TRUE(logged.Has("No execution steps to run."));

    Step& a = Add(queue, "a");
    Step& b = Add(queue, "b", {&a});
    a.AssignedDependencies = {&b};
    EXPECT_EQ(failure(), "Circular dependency between steps: a, b.");
    a.AssignedDependencies = {&a};
    EXPECT_EQ(failure(), "Circular dependency between steps: a.");
    a.AssignedDependencies.clear();
    // The list now holds b alone, which still depends on a.
    queue.ExecutionSteps = {&b};
    EXPECT_EQ(failure(), "Dependency step(s) a aren't listed in execution queue steps list.");
    EXPECT_EQ(queue.CurrentState(), State::Ready);
}

TEST_F(StartupTest, WorkersRunSideBySideAndThePauseWaitsForThem)
{
    ExecutionStepQueue& queue = Queue();
    std::atomic<bool> mayEnd = false;
    std::atomic<int> running = 0;
    for (const char* name : {"w", "w", "w", "w", "w"})
    {
        Step& step = Add(queue, name);
        step.onWorker = true;
        // The wait lasts while mayEnd is false, so started steps hold their workers until the test
        // lets them go. A step that starts later passes straight through.
        step.work = [&]
        {
            ++running;
            mayEnd.wait(false);
        };
    }
    Start(queue);
    // This loop has no time limit: it needs four steps to be running at once, or the test doesn't
    // end.
    while (running < 4)
        std::this_thread::yield();
    queue.PauseExecution();
    EXPECT_EQ(queue.CurrentState(), State::Pausing);
    // The value has to change before the notification, or the woken workers would see false and go
    // on waiting.
    mayEnd = true;
    mayEnd.notify_all();
    FrameAfterWorkers();
    EXPECT_EQ(queue.CurrentState(), State::Paused);
    // The fifth step must not begin during the pause. It runs after ResumeExecution, which makes
    // up the fifth w.
    EXPECT_EQ(running, 4);
    queue.ResumeExecution();
    FrameAfterWorkers();
    EXPECT_EQ(queue.CurrentState(), State::Finished);
    EXPECT_EQ(ran, "wwwww");
}

TEST_F(StartupTest, ARunThatIsStoppedGivesWayWhenItsStepsHaveEndedOneThatIsInterruptedAtOnce)
{
    auto& manager = SceneObject::Create("Manager").Add<ExecutionStepQueueManager>();
    for (const bool isInterrupted : {false, true})
    {
        SCOPED_TRACE(isInterrupted);
        ran.clear();
        ExecutionStepQueue &first = Queue(), &second = Queue();
        Step& waiting = Add(first, "a");
        waiting.isAsync = true;
        Add(first, "never", {&waiting});
        Add(second, "b");
        for (ExecutionStepQueue* queue : {&first, &second})
            manager.EnqueueStartExecution<StartupStepRunner>(*queue, {}, true);
        // The first queue starts at once and only the second is left waiting, hence one queued
        // action.
        EXPECT_EQ(manager.QueuedActions().size(), 1u);
        isInterrupted ? manager.InterruptRunningExecution() : manager.StopRunningExecution();
        // A stopped run keeps its place until a has ended, so b has to wait; an interrupted one
        // makes way at once, and b has already run.
        EXPECT_EQ(ran, isInterrupted ? "ab" : "a");
        waiting.isDone = true;
        Frame();
        Frame();
        // The end of a comes after the run was given up, so the step that depends on it must not
        // start in either case.
        EXPECT_EQ(ran, "ab");
    }

    const Logged logged;
    // With nothing running and nothing queued, each of the three calls leaves one line in the log
    // and does nothing worse; even index 0 is out of range.
    manager.InterruptRunningExecution();
    manager.StopRunningExecution();
    manager.RemoveEnqueuedStartExecution(0);
    EXPECT_EQ(logged.Text(), "No running queue to interrupt.\nNo running queue to stop.\n"
                             "0 out of range of queued Start executions.");
}

namespace StartupTests
{
// Gives each phase a queue of its own and fills only the one for start-up. The names of steps end
// in a space, so that the joined string can be read as words.
class LifeCycleTest : public StartupTest
{
protected:
    void SetUp() override
    {
        StartupTest::SetUp();
        SceneObject& object = SceneObject::Create("LifeCycle");
        lifeCycle = &object.Add<LifeCycleManager>();
        lifeCycle->StartupStepQueue = &Queue();
        lifeCycle->BackgroundStepQueue = &Queue();
        lifeCycle->ForegroundStepQueue = &Queue();
        start = &Add(*lifeCycle->StartupStepQueue, "start ");
        Frame();
    }

    Ref<LifeCycleManager> lifeCycle;
    Ref<Step> start;
};
}

TEST_F(LifeCycleTest, GoingAndComingWaitForStartUpAndForEachOther)
{
    Add(*lifeCycle->BackgroundStepQueue, "away ");
    Add(*lifeCycle->ForegroundStepQueue, "back ");
    start->isAsync = true;

    lifeCycle->Startup();
    EXPECT_TRUE(lifeCycle->IsExecutingStartupQueue());
    // The changes arrive while start-up still waits, so they have to be remembered. The repeated
    // true is no new change: five calls give away, back, away, back.
    for (const bool paused : {true, true, false, true, false})
        Engine::SetPaused(paused);
    Frame();
    EXPECT_EQ(ran, "start ");
    start->isDone = true;
    Frame();
    Frame();
    EXPECT_EQ(ran, "start away back away back ");
    EXPECT_FALSE(lifeCycle->IsExecutingStartupQueue());

    Engine::SetPaused(true); // now the whole run ends before the game stands still
    EXPECT_TRUE(ran.ends_with("away "));
    Engine::SetPaused(false);
}

TEST_F(LifeCycleTest, GoingBeforeStartUpEndsTheGameUnlessItIsAboutToStart)
{
    // With start-up about to happen by itself, a pause beforehand is harmless. Without it, the
    // same pause asks the game to quit.
    lifeCycle->StartUpOnCreation = true;
    Engine::SetPaused(true);
    Engine::SetPaused(false);
    EXPECT_FALSE(Engine::IsQuitRequested());
    lifeCycle->StartUpOnCreation = false;
    Engine::SetPaused(true);
    EXPECT_TRUE(Engine::IsQuitRequested());
}

TEST_F(LifeCycleTest, ARunThatCanNotStartHoldsUpNoOther)
{
    Add(*lifeCycle->ForegroundStepQueue, "back ");
    lifeCycle->Startup();
    Frame();
    const Logged logged;
    // The background queue has no steps, so its run can't start. That must be logged and
    // forgotten, or the run for coming back would wait behind it.
    Engine::SetPaused(true);
    EXPECT_TRUE(logged.Has("No execution steps to run."));
    Engine::SetPaused(false);
    EXPECT_EQ(ran, "start back ");
}
