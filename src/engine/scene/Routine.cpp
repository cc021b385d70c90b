/*
 * Runs coroutines on behalf of components and resumes them at set moments of the frame. The list
 * of runs keeps each started run alive, and a run owns its outermost coroutine, so dropping the
 * run destroys the coroutine where it waits. Awaiting a RoutineWait stores it in the run; awaiting
 * another routine makes that one current until its end hands control back to the caller. A run
 * stopped in the middle of its own turn is only marked, and erased once it has suspended.
 */
#include "engine/scene/Routine.h"

#include "engine/core/Clock.h"
#include "engine/core/Log.h"
#include "engine/scene/Component.h"
#include "engine/scene/SceneObject.h"

struct RoutineRun
{
    Routine routine;
    const Component* owner;
    std::string name; // for the log, when the owner is gone
    Routine::Handle current;
    RoutineWait wait;
    bool isResuming = false;
    bool isStopped = false;

    bool IsOver() const { return isStopped || routine._handle.done(); }

    bool IsDue() const
    {
        return Clock::frame >= wait.notBeforeFrame && Clock::time >= wait.notBeforeTime &&
               (!wait.isReady || wait.isReady(wait.awaited));
    }

    void Resume()
    {
        isResuming = true;
        current.resume();
        isResuming = false;
        // A failure in an awaited routine is rethrown in its caller, so only one that escapes the
        // outermost routine arrives here.
        if (routine._handle.done() && routine._handle.promise().failure)
            Guarded(("A routine of " + name + " failed").c_str(),
                    [&] { std::rethrow_exception(routine._handle.promise().failure); });
    }
    static Routine::Handle Outermost(const Routine& routine) { return routine._handle; }
};

namespace
{
std::vector<std::shared_ptr<RoutineRun>> runs;
}

std::coroutine_handle<> Routine::ReturnToCaller::await_suspend(Handle ended) noexcept
{
    const Handle caller = ended.promise().caller;
    // The outermost routine has no caller; the no-op coroutine returns control to whoever called
    // resume.
    if (!caller)
        return std::noop_coroutine();
    ended.promise().run->current = caller;
    return caller;
}

std::coroutine_handle<> Routine::Call::await_suspend(Handle caller) const
{
    called.promise().caller = caller;
    called.promise().run = caller.promise().run;
    called.promise().run->current = called;
    return called;
}

void RoutineWait::await_suspend(Routine::Handle waiting) const
{
    waiting.promise().run->wait = *this;
}

RoutineWait NextFrame()
{
    return {.notBeforeFrame = Clock::frame + 1};
}
RoutineWait Seconds(float seconds)
{
    // Both limits must be met: Seconds(0) asked for in frame 10 is due in frame 11 at the
    // earliest.
    return {.notBeforeFrame = Clock::frame + 1, .notBeforeTime = Clock::time + double(seconds)};
}
RoutineWait NextFixedStep()
{
    return {.moment = RoutineWait::Moment::FixedStep};
}
RoutineWait EndOfFrame()
{
    return {.moment = RoutineWait::Moment::EndOfFrame};
}

bool RoutineHandle::IsRunning() const
{
    const auto run = _run.lock();
    return run && !run->IsOver();
}

void RoutineHandle::Stop()
{
    const auto run = _run.lock();
    if (!run)
        return;
    run->isStopped = true;
    // A coroutine must not be destroyed while it executes, so Start or Routines::Resume erases it
    // after it suspends.
    if (!run->isResuming)
        std::erase(runs, run);
}

RoutineHandle Routines::Start(Component& owner, Routine routine)
{
    // Taken before the move below, which leaves the routine's handle empty.
    const Routine::Handle first = RoutineRun::Outermost(routine);
    auto run = std::make_shared<RoutineRun>(RoutineRun{std::move(routine), &owner, owner.Object().Name(), first, {}});
    first.promise().run = run.get();
    runs.push_back(run);
    run->Resume();
    if (run->IsOver())
        std::erase(runs, run);
    return RoutineHandle(run);
}

void Routines::Resume(RoutineWait::Moment moment)
{
    // Those that start or end meanwhile change the list; the copy keeps each one alive until its turn is over.
    static std::vector<std::shared_ptr<RoutineRun>> turn;
    turn = runs;
    for (const auto& run : turn)
    {
        if (!run->IsOver() && run->wait.moment == moment && run->IsDue())
            run->Resume();
    }
    turn.clear();
    std::erase_if(runs, [](const auto& run) { return run->IsOver(); });
}

void Routines::StopAllOf(const Component& owner)
{
    // Keeps the stopped runs alive until the list is settled, because destroying them runs scope
    // guards that may start or stop other routines.
    std::vector<std::shared_ptr<RoutineRun>> stopped;
    for (const auto& run : runs)
        if (run->owner == &owner)
        {
            run->isStopped = true;
            if (!run->isResuming)
                stopped.push_back(run);
        }
    std::erase_if(runs, [](const auto& run) { return run->isStopped && !run->isResuming; });
}
