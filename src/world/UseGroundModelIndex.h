#pragma once

#include "items/model/ItemComponent.h"

#include <vector>

/// An item that looks different from place to place: the ground under it chooses one of its models.
class UseGroundModelIndex : public ItemComponent
{
public:
    std::vector<Ref<SceneObject>> models;

    DESCRIBE(UseGroundModelIndex, (ItemComponent), (models))

private:
    void OnStart() override;
};
