#pragma once

/// One step of a quest: a condition, or a scripted step of the story.
class IQuestStep
{
public:
    virtual ~IQuestStep() = default;

    /// True when the step is met. Asking is what brings a step to life: it enters, or begins to listen.
    virtual bool CheckConditions() = 0;
    /// Whether the quest may pass it because a later step is met already.
    virtual bool IsSkippable() const = 0;
};
