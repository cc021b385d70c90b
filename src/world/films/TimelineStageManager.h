#pragma once

#include "engine/scene/Component.h"

#include <string>
#include <vector>

class Timeline;

/// The stages of a film. Their parts are written for placeholders, whose places are taken when the film is played.
class TimelineStageManager : public Component
{
public:
    enum class Action
    {
        Play,
        Stop,
        Pause,
        Resume
    };

    std::vector<Ref<Timeline>> timelineStages;
    bool ShowDebugMessages = false;
    std::vector<Ref<SceneObject>> bindingProxies; // the placeholders
    bool DisableBindingObjectsOnCreation = true;

    // A stage below 0 is the timeline on this object; one beyond the last is none.
    void PlayStage(int stage) { StageAction(stage, Action::Play, 0); }
    void StopStage(int stage) { StageAction(stage, Action::Stop, 0); }
    void StopStageDelayed(int stage) { StageAction(stage, Action::Stop, 1); }
    void PauseStage(int stage) { StageAction(stage, Action::Pause, 0); }
    void ResumeStage(int stage) { StageAction(stage, Action::Resume, 0); }
    /// Only a stop can be delayed.
    void StageAction(int stage, Action action, float delay);

    /// `GO` takes the parts of a placeholder. Without one nobody is seen in them.
    void ApplyBindingReplacementToAllStages(int bindingIndex, SceneObject* GO);
    void ApplyBindingReplacementToStage(Timeline& stage, int bindingIndex, SceneObject* GO, bool updateProxyWithThisGO);

    void NotifyMessage(const std::string& message) { DebugLog("Notification message: " + message); }
    void DebugLog(const std::string& message) const;

    DESCRIBE(TimelineStageManager, (Component),
             (timelineStages, ShowDebugMessages, bindingProxies, DisableBindingObjectsOnCreation, PlayStage, StopStage,
              StopStageDelayed, PauseStage, ResumeStage, NotifyMessage))

private:
    void OnCreated() override;
    Routine StopLater(Ref<Timeline> stage, float delay);

    Ref<Timeline> _ownTimeline;
};
