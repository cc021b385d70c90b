/*
 * Goes through the conditions in their authored order, so an earlier one takes precedence over a
 * later one that holds as well. Properties lists the value of each condition, and UpdateUI decides
 * anew about all the objects at each run.
 */
#include "engine/scene/SceneObject.h"
#include "ui/binding/CodelessView.h"
#include "ui/widgets/Show.h"

namespace
{
/// Shows the object of the first condition that holds, and hides those of all others.
class SceneObjectActiveViewFallthrough : public CodelessView
{
public:
    struct FallthroughCondition
    {
        PropertyRef property;
        bool isTrue = true; // what the value must be
        Ref<SceneObject> sceneObject;

        DESCRIBE(FallthroughCondition, (), (property, isTrue, sceneObject))
    };

    std::vector<FallthroughCondition> conditions;
    Ref<SceneObject> defaultObject; // shown when none holds

    DESCRIBE(SceneObjectActiveViewFallthrough, (CodelessView), (conditions, defaultObject))

private:
    std::vector<PropertyRef*> Properties() override
    {
        std::vector<PropertyRef*> all;
        // The pointers lead into the vector itself, so conditions must not be resized while they
        // are in use.
        for (FallthroughCondition& condition : conditions)
            all.push_back(&condition.property);
        return all;
    }

    void UpdateUI() override
    {
        bool found = false;
        for (const FallthroughCondition& condition : conditions)
        {
            // After a match the later values aren't even read: with false, true, true and isTrue
            // left as it is, only the second object shows.
            const bool isFirstMatch = !found && condition.property.GetValue<bool>() == condition.isTrue;
            found |= isFirstMatch;
            Show(condition.sceneObject, isFirstMatch);
        }
        Show(defaultObject, !found);
    }
};
REGISTER_TYPE(SceneObjectActiveViewFallthrough::FallthroughCondition)
REGISTER_TYPE(SceneObjectActiveViewFallthrough)
}
