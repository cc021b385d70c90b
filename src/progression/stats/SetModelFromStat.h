#pragma once

#include "engine/scene/Component.h"
#include "progression/stats/StatRef.h"

#include <vector>

/// Shows one of several models: the one that a stat counts to.
class SetModelFromStat : public Component
{
public:
    Stats::StatRef stat;
    std::vector<Ref<SceneObject>> models;

    DESCRIBE(SetModelFromStat, (Component), (stat, models))

private:
    void OnStart() override;
    void Refresh();
};
