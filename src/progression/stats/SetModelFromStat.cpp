/*
 * Picks which model is shown from a stat's whole number, at the start and after each change.
 */
#include "progression/stats/SetModelFromStat.h"

#include "engine/core/Types.h"
#include "engine/scene/SceneObject.h"
#include "ui/widgets/Show.h"

REGISTER_TYPE(SetModelFromStat)

void SetModelFromStat::OnStart()
{
    stat.AddValueChanged(this, &SetModelFromStat::Refresh);
    // The event covers later changes only.
    Refresh();
}

void SetModelFromStat::Refresh()
{
    ShowOnly(models, stat.IntValue());
}
