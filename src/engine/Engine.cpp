/*
 * Runs the game frame by frame and carries the application's notices to the parts that need them.
 * Step moves the clocks and input first, then runs posted work, fixed steps, the frame and its
 * late part, layout, destruction and drawing, in that order. Reset takes one game down and puts
 * the clocks and flags back to their first values.
 */
#include "engine/Engine.h"

#include "engine/audio/Speaker.h"
#include "engine/content/Content.h"
#include "engine/core/Clock.h"
#include "engine/core/Log.h"
#include "engine/core/MainThread.h"
#include "engine/core/PerGame.h"
#include "engine/core/Preferences.h"
#include "engine/draw/Artist.h"
#include "engine/draw/Painter.h"
#include "engine/draw/Renderer.h"
#include "engine/scene/Lifecycle.h"
#include "engine/scene/Routine.h"
#include "engine/scene/Scene.h"
#include "engine/ui/Pointer.h"
#include "engine/ui/UiLayout.h"
#include "engine/ui/UiPicture.h"
#include "engine/view/GroundPicture.h"
#include "engine/view/WorldPicture.h"

#include <algorithm>

namespace
{
constexpr int maxFixedStepsAFrame = 10; // a long frame must not make the next one longer still
constexpr int framesBetweenTidying = 600;
// Frame time not yet spent on fixed steps. What is left after the loop carries over to the next
// frame.
float fixedTimeDue = 0;

void DrawPicture()
{
    if (!Renderer::IsOpen())
        return;
    Guarded("The picture failed",
            []
            {
                Painter::Begin();
                WorldPicture::Draw();
                UiPicture::Draw();
                Renderer::Present();
            });
}
}

void Engine::Step(float seconds, InputState input)
{
    if (paused)
        return;
    ++Clock::frame;
    Clock::realFrameTime = seconds;
    Clock::realTime += double(seconds);
    // A time scale of 0 stops game time and fixed steps, while real time runs on.
    Clock::frameTime = seconds * Clock::timeScale;
    Clock::time += double(Clock::frameTime);
    Input::Advance(std::move(input));

    MainThread::RunPosted();
    Pointer::Process();
    Lifecycle::RunStarts();

    // Time above the cap is dropped, not caught up later. If a fixed step were 0.02 seconds, a
    // frame of one second would leave 0.2 due, for at most ten steps.
    fixedTimeDue = std::min(fixedTimeDue + Clock::frameTime, Clock::fixedStep * maxFixedStepsAFrame);
    while (fixedTimeDue >= Clock::fixedStep)
    {
        fixedTimeDue -= Clock::fixedStep;
        Lifecycle::RunFixedStep();
        Routines::Resume(RoutineWait::Moment::FixedStep);
    }

    Lifecycle::RunFrame();
    Routines::Resume(RoutineWait::Moment::Frame);
    Lifecycle::RunStarts();
    Lifecycle::RunLateFrame();
    // Layout comes after the late frame, so it takes in what that changed, and before the drawing
    // that depends on it.
    UiLayout::Run();
    Lifecycle::RunDestruction();
    if (isSeen)
        DrawPicture();
    if (Clock::frame % framesBetweenTidying == 0)
        Artist::Tidy();
    Routines::Resume(RoutineWait::Moment::EndOfFrame);
    Lifecycle::FreeMemory();
    FrameEnded.Raise();
    Preferences::SaveSoon();
}

void Engine::StepUnseen(float seconds, InputState input)
{
    // This leaves out the drawing alone; clocks, logic and FrameEnded go on as in a seen frame.
    isSeen = false;
    Step(seconds, std::move(input));
    isSeen = true;
}

void Engine::SetPaused(bool value)
{
    paused = value;
    Speaker::SetPaused(value);
    Lifecycle::ApplicationPaused(value);
    Preferences::Save(); // no frame may come for long
}

void Engine::SetFocused(bool value)
{
    // A repeated value sends no second notice, so Quit tells of lost focus just once.
    if (focused == value)
        return;
    focused = value;
    Lifecycle::ApplicationFocus(value);
}

void Engine::TellLowMemory()
{
    Lifecycle::LowMemory();
}

void Engine::Quit()
{
    SetFocused(false);
    Lifecycle::Quit();
    FrameEnded.Raise();
}

void Engine::Reset()
{
    // Objects go first, while content and statics still exist. Preferences are saved before the
    // statics are reset, and content is unloaded after the scenes that were made from it.
    Scene::UnloadAll();
    Lifecycle::RunDestruction();
    Lifecycle::FreeMemory();
    MainThread::RunPosted();
    Preferences::Save();
    GameStatics::Reset();
    for (const bool coversPictures : {false, true})
        GroundPicture::Of(coversPictures).Forget(); // it knows the shapes of this content
    Content::UnloadAll();
    paused = quitRequested = false;
    focused = true;
    fixedTimeDue = 0;
    Clock::time = Clock::realTime = 0;
    Clock::frameTime = Clock::realFrameTime = 0;
    Clock::timeScale = 1;
    Input::Advance({});
    Input::Advance({});
}
