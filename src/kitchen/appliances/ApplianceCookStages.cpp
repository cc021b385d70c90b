#include "kitchen/appliances/ApplianceCookStages.h"

#include "engine/core/Rounding.h"
#include "kitchen/appliances/ApplianceScript.h"
#include "ui/widgets/Show.h"

REGISTER_TYPE(ApplianceCookStages)

void ApplianceCookStages::OnCreated()
{
    _appliance = Find<ApplianceScript>();
}

int ApplianceCookStages::DueStage() const
{
    if (!_appliance->IsCooking())
        return -1;
    const int last = int(cookStageObjects.size()) - 1;
    const TimeSpan total = _appliance->TotalTime();
    if (_appliance->IsCookingReady() || total <= TimeSpan())
        return last;
    return ToWhole((total - _appliance->TimeRemaining()).TotalSeconds() / total.TotalSeconds() * last);
}

void ApplianceCookStages::SetActiveStage(int stage)
{
    if (std::exchange(_activeStage, stage) == stage)
        return;
    for (std::size_t i = 0; i < cookStageObjects.size(); ++i)
        Show(cookStageObjects[i], int(i) == stage);
}
