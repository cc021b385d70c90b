/*
 * Moves the active count of each modifier up or down by one, so two active decorations that share
 * a modifier count as 2 and each activation needs its own deactivation.
 */
#include "items/kinds/BoostDecoration.h"

#include "engine/core/Types.h"
#include "engine/scene/SceneObject.h"
#include "progression/stats/StatModifier.h"

REGISTER_TYPE(BoostDecoration)

void BoostDecoration::SetEffectActive(bool active)
{
    float delay = 0; // one label after the other
    for (Stats::StatModifier* modifier : statModifiers)
        if (modifier)
            delay = modifier->SetActiveCountAndSpawnEffectLabelIfChanged(modifier->ActiveCount() + (active ? 1 : -1),
                                                                         Object().Position(), delay);
}
