/*
 * Plays, stops, pauses and resumes the timelines of a film by index, and swaps the objects their
 * tracks are bound to. The stage calls meet in StageAction, which finds the timeline and carries
 * out the action. Replacements go through the tracks of a stage and find their placeholder by
 * name, so a track that has been given an object of another name is no longer found under the old
 * one.
 */
#include "world/films/TimelineStageManager.h"

#include "engine/core/Log.h"
#include "engine/core/Types.h"
#include "engine/scene/SceneObject.h"
#include "engine/view/Timeline.h"
#include "ui/widgets/Show.h"

REGISTER_TYPE(TimelineStageManager)

void TimelineStageManager::OnCreated()
{
    _ownTimeline = Find<Timeline>();
    if (DisableBindingObjectsOnCreation)
        for (SceneObject* proxy : bindingProxies)
            Show(proxy, false);
}

void TimelineStageManager::DebugLog(const std::string& message) const
{
    if (ShowDebugMessages)
        Log::Info("{}", message);
}

void TimelineStageManager::StageAction(int stage, Action action, float delay)
{
    // The signed size lets negative stages pass: with three stages, 3 returns here, while -1 goes
    // on to the timeline on this object.
    if (stage >= std::ssize(timelineStages))
        return;
    Timeline* timeline = stage < 0 ? _ownTimeline : timelineStages[std::size_t(stage)];
    if (!timeline)
        return;
    const std::string& name = timeline->Name();
    switch (action)
    {
    case Action::Play:
        timeline->Play();
        return DebugLog(fmt::format("Playing stage: {0} duration: {1}", name, timeline->duration));
    case Action::Stop:
        // A stop without delay takes this way too; StopLater then skips the wait.
        Run(StopLater(timeline, delay));
        return DebugLog("Stopping stage: " + name);
    case Action::Pause:
        timeline->Pause();
        return DebugLog(
            fmt::format("Pausing stage: {0} Current time: {1} of {2}", name, timeline->Time(), timeline->duration));
    case Action::Resume:
        timeline->Resume();
        return DebugLog(
            fmt::format("Resuming stage: {0} Current time: {1} of {2}", name, timeline->Time(), timeline->duration));
    }
}

Routine TimelineStageManager::StopLater(Ref<Timeline> stage, float delay)
{
    if (delay > 0)
        co_await Seconds(delay);
    // Tested after the wait, during which the timeline may have gone.
    if (stage)
        stage->Stop();
}

void TimelineStageManager::ApplyBindingReplacementToAllStages(int bindingIndex, SceneObject* GO)
{
    for (Timeline* stage : timelineStages)
        ApplyBindingReplacementToStage(*stage, bindingIndex, GO, false);
}

void TimelineStageManager::ApplyBindingReplacementToStage(Timeline& stage, int bindingIndex, SceneObject* GO,
                                                          bool updateProxyWithThisGO)
{
    if (bindingIndex < 0 || bindingIndex >= std::ssize(bindingProxies))
        return Log::Error("ERROR: binding index [{0}] is not valid!", bindingIndex);
    Ref<SceneObject>& slot = bindingProxies[std::size_t(bindingIndex)];
    // Read before the slot can be overwritten, because the tracks below are compared with the old
    // placeholder's name.
    const SceneObject* proxy = slot;
    if (updateProxyWithThisGO)
        slot = GO;

    for (Timeline::Track& track : stage.tracks)
    {
        // Names are compared, not objects, so a track bound to a different object of the same name
        // is replaced as well.
        if (!proxy || !track.bound || track.bound->Name() != proxy->Name())
            continue;
        // Made at the first matching track, so a stage without one creates nothing. Further
        // matches in the stage share it, but GO is passed by value, so the next stage makes its
        // own.
        if (!GO)
            GO = &SceneObject::Create("empty proxy");
        GO->SetParent(&Object());
        DebugLog(fmt::format("Replacing binding on {} from {}<SceneObject> to {}", stage.Name(), track.bound->Name(),
                             GO->Name()));
        track.bound = GO;
    }
}
