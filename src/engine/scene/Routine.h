#pragma once

#include "engine/core/Ref.h"
#include "engine/core/Task.h"

#include <coroutine>
#include <exception>
#include <memory>
#include <utility>

class Component;
struct RoutineRun;

/// Something that takes time, told from top to bottom:
///
///     Routine Foreman::Repair(Ref<Repairable> building)
///     {
///         co_await Seconds(workTime);
///         co_await CameraManager::instance->ZoomOut();
///     }
///
/// `Component::Run` starts it; it runs at once up to its first wait. It ends with its object: when that is
/// deactivated or destroyed, the routine is dropped where it waits and its scope guards run.
/// Parameters are copied into the routine, so take a Ref, never a reference or a view.
/// What a lambda has captured isn't: it is gone with the lambda, often before the first wait is over. Give such
/// lambdas parameters, or write a function.
class [[nodiscard]] Routine
{
public:
    struct promise_type
    {
        Routine get_return_object() { return Routine(Handle::from_promise(*this)); }
        std::suspend_always initial_suspend() noexcept { return {}; }
        auto final_suspend() noexcept { return ReturnToCaller{}; }
        void return_void() {}
        void unhandled_exception() { failure = std::current_exception(); }

        std::coroutine_handle<promise_type> caller; // the routine that awaits this one
        RoutineRun* run = nullptr;
        std::exception_ptr failure;
    };
    using Handle = std::coroutine_handle<promise_type>;

    explicit Routine(Handle handle) : _handle(handle) {}
    Routine(Routine&& other) noexcept : _handle(std::exchange(other._handle, {})) {}
    ~Routine()
    {
        if (_handle)
            _handle.destroy();
    }

    /// Awaiting a routine runs it to its end; its failure is thrown here.
    auto operator co_await() const { return Call{_handle}; }

private:
    friend struct RoutineRun;

    struct ReturnToCaller
    {
        bool await_ready() noexcept { return false; }
        std::coroutine_handle<> await_suspend(Handle ended) noexcept;
        void await_resume() noexcept {}
    };
    struct Call
    {
        Handle called;
        bool await_ready() const { return false; }
        std::coroutine_handle<> await_suspend(Handle caller) const;
        void await_resume() const
        {
            if (called.promise().failure)
                std::rethrow_exception(called.promise().failure);
        }
    };

    Handle _handle;
};

/// A started routine. It runs on when the handle is dropped.
class RoutineHandle
{
public:
    RoutineHandle() = default;
    explicit RoutineHandle(const std::shared_ptr<RoutineRun>& run) : _run(run) {}

    bool IsRunning() const;
    /// Drops the routine where it waits. One that stops itself runs on to its next wait.
    void Stop();

private:
    std::weak_ptr<RoutineRun> _run;
};

/// What a routine waits for. The engine asks it at its moment in each frame.
struct RoutineWait
{
    enum class Moment
    {
        Frame,
        FixedStep,
        EndOfFrame
    };

    Moment moment = Moment::Frame;
    std::int64_t notBeforeFrame = 0;
    double notBeforeTime = 0;
    bool (*isReady)(void* awaited) = nullptr;
    void* awaited = nullptr;

    bool await_ready() const { return false; }
    void await_suspend(Routine::Handle waiting) const;
    void await_resume() const {}
};

RoutineWait NextFrame();
/// Game time; at least until the next frame.
RoutineWait Seconds(float seconds);
RoutineWait NextFixedStep();
/// After the picture.
RoutineWait EndOfFrame();

/// Waits until a test holds; it is asked once a frame, from the next one on. Its failure is thrown here.
template<class Test>
struct Until
{
    explicit Until(Test test) : test(std::move(test)) {}

    bool await_ready() const { return false; }
    void await_suspend(Routine::Handle waiting)
    {
        RoutineWait wait = NextFrame();
        wait.isReady = [](void* self) { return static_cast<Until*>(self)->IsOver(); };
        wait.awaited = this;
        wait.await_suspend(waiting);
    }
    void await_resume() const
    {
        if (failure)
            std::rethrow_exception(failure);
    }

    bool IsOver()
    {
        try
        {
            return bool(test());
        }
        catch (...)
        {
            failure = std::current_exception();
            return true;
        }
    }

    Test test;
    std::exception_ptr failure;
};

/// Awaiting a task gives its result or throws its failure.
template<class T>
struct TaskWait
{
    Task<T> task;

    bool await_ready() const { return task.IsDone(); }
    void await_suspend(Routine::Handle waiting)
    {
        RoutineWait wait = NextFrame();
        wait.isReady = [](void* self) { return static_cast<TaskWait*>(self)->task.IsDone(); };
        wait.awaited = this;
        wait.await_suspend(waiting);
    }
    T await_resume() const { return task.Result(); }
};
template<class T>
TaskWait<T> operator co_await(const Task<T>& task)
{
    return {task};
}

/// The engine's side of routines.
class Routines
{
public:
    static RoutineHandle Start(Component& owner, Routine routine);
    /// Resumes those that wait for this moment and whose wait is over.
    static void Resume(RoutineWait::Moment moment);
    static void StopAllOf(const Component& owner);
};
