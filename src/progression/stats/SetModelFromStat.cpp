#include "progression/stats/SetModelFromStat.h"

#include "engine/core/Types.h"
#include "engine/scene/SceneObject.h"

REGISTER_TYPE(SetModelFromStat)

void SetModelFromStat::OnStart()
{
    stat.AddValueChanged(this, &SetModelFromStat::Refresh);
    Refresh();
}

void SetModelFromStat::Refresh()
{
    const int shown = std::clamp(stat.IntValue(), 0, std::max(0, int(models.size()) - 1));
    for (int i = 0; i < int(models.size()); ++i)
        if (models[std::size_t(i)])
            models[std::size_t(i)]->SetActive(i == shown);
}
