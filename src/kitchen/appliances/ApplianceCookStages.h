#pragma once

#include "engine/scene/Component.h"

#include <vector>

class ApplianceScript;

/// Shows on an appliance how far its dish has come.
class ApplianceCookStages : public Component
{
public:
    std::vector<Ref<SceneObject>> cookStageObjects; // the last is the finished dish

    /// -1 while nothing cooks.
    int ActiveStage() const { return _activeStage; }
    void SetActiveStage(int stage);

    DESCRIBE(ApplianceCookStages, (Component), (cookStageObjects, ActiveStage, SetActiveStage))

private:
    void OnCreated() override;
    void OnFrame() override { SetActiveStage(DueStage()); }

    int DueStage() const;

    Ref<ApplianceScript> _appliance;
    int _activeStage = -1;
};
