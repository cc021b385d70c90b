#include "kitchen/workers/Worker.h"

#include "engine/core/Types.h"
#include "engine/scene/SceneObject.h"
#include "engine/view/Animator.h"
#include "items/model/BaseItemScript.h"
#include "world/GameLevel.h"
#include "world/GroundManager.h"

REGISTER_TYPE(Worker)

void Worker::OnCreated()
{
    _animator = FindBelow<Animator>();
}

std::optional<glm::ivec2> Worker::FreeCellNear(glm::ivec2 cell) const
{
    const BaseItemScript& item = *BaseItem();
    return item.Level->Ground->GetFreePositionForItemNearPosition(cell, item.gridSize, item.placeableGroundTypes,
                                                                  item.instanceID, item.uniqueId);
}

void Worker::Face(const BaseItemScript& item) const
{
    BaseItem()->LookAt(item.GetPosition());
}

void Worker::Fire(const std::string& trigger) const
{
    if (_animator)
        _animator->Fire(trigger);
}

void Worker::SetWorking(bool isWorking) const
{
    if (_animator)
        _animator->SetFlag("Work", isWorking);
}
