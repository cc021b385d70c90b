#include "quests/Quest.h"
#include "quests/conditions/TutorialCondition.h"

namespace
{
/// For a scripted step that helps with the task behind it: the player has done that without help.
class NextTaskDoneCondition : public TutorialCondition
{
public:
    DESCRIBE(NextTaskDoneCondition, (TutorialCondition), ())

private:
    bool CheckConditions() override
    {
        const auto* quest = FindAbove<Quests::Quest>();
        if (!quest)
            return false;
        const auto isAbove = [this](IQuestStep* step)
        { return Object().IsBelow(dynamic_cast<Component*>(step)->Object()); };
        int task = int(std::ranges::find_if(quest->Steps(), isAbove) - quest->Steps().begin());
        while (task < quest->StepCount() && !quest->CountedCondition(task))
            ++task;
        return task < quest->CurrentStep();
    }
};
REGISTER_TYPE(NextTaskDoneCondition)
}
