/*
 * Moves a hand from an item to a cell or to another item of the same kind. Aim sets both ends, and
 * OnFrame pans between them in real time; after each pan with a trail it starts over and calls
 * DragEnded, where a subclass can aim anew.
 */
#include "quests/hints/DragHand.h"

#include "engine/core/Clock.h"
#include "quests/LevelItems.h"
#include "world/GroundManager.h"

REGISTER_TYPE(DragHand)

void DragHand::Aim()
{
    // Read before AttachTo, which sets the local position to zero.
    const glm::vec3 from = Object().LocalPosition();
    BaseItemScript* item = FreeItem();
    if (!item)
        return;
    AttachTo(*item);

    if (shouldHighlightGridPoint && LevelItems::Ground()->IsAreaValid(gridPointToHighlight))
    {
        _locationToDragTo = GridUtil::ToCenter(gridPointToHighlight);
        return HighlightGridPoint();
    }
    LevelItems::Items others = LevelItems::WithId(itemIdToAttachTo, true);
    // Otherwise the nearest of its kind could be the dragged item itself.
    std::erase(others, item);
    if (const BaseItemScript* other = LevelItems::Nearest(others, from))
        _locationToDragTo = other->GetPosition();
}

void DragHand::OnFrame()
{
    if (!attached || WasTapped())
        return Destroy(&Object());
    if (panTime <= 0)
        return;
    if (trailEffect && !_spawnedTrailEffect)
        _spawnedTrailEffect = &Instantiate(*trailEffect, trailAnchorPoint ? trailAnchorPoint.Get() : &Object());

    const glm::vec3 start = attached->TappyHandAnchor().Position();
    Object().SetPosition(glm::mix(start, _locationToDragTo, std::clamp(lerpCurve.At(_panCounter / panTime), 0.f, 1.f)));
    _panCounter += Clock::realFrameTime;
    if (_panCounter <= panTime || !_spawnedTrailEffect)
        return;
    _panCounter = 0;
    Destroy(std::exchange(_spawnedTrailEffect, nullptr));
    DragEnded();
}
