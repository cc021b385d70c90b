#include "quests/LevelItems.h"
#include "quests/hints/DragHand.h"
#include "world/GroundManager.h"

namespace
{
/// Shows a drag that brings a merge nearer, wherever the player has put things: from the loneliest item of its kind to
/// the largest group. It looks anew before each drag.
class MergeHand : public DragHand
{
public:
    DESCRIBE(MergeHand, (DragHand), ())

private:
    void DragEnded() override { Aim(); }

    void Aim() override
    {
        LevelItems::Items items = LevelItems::WithId(itemIdToAttachTo, true);
        if (items.size() < 2 || std::ranges::any_of(items, &BaseItemScript::IsBeingDragged))
            return;
        std::ranges::stable_sort(items, {}, GroupSize);
        BaseItemScript& dragged = *items.front();

        // The group's nearest one, so that the hand doesn't cross the others.
        const std::size_t largest = GroupSize(items.back());
        std::erase_if(items, [&](const BaseItemScript* item) { return item == &dragged || GroupSize(item) < largest; });
        _locationToDragTo = LevelItems::Nearest(items, dragged.GetPosition())->GetPosition();
        AttachTo(dragged);
    }

    static std::size_t GroupSize(const BaseItemScript* item)
    {
        LevelItems::Items group;
        LevelItems::Ground()->GetSameNearbyObjects(item->GetGridPoint(), item->uniqueId, group, true, false);
        return group.size();
    }
};
REGISTER_TYPE(MergeHand)
}
