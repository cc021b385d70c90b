#include "engine/core/Input.h"
#include "frame/AppInterface.h"
#include "quests/LevelItems.h"
#include "quests/hints/DragHand.h"
#include "ui/menus/UIManager.h"
#include "world/CameraManager.h"
#include "world/GameLevel.h"
#include "world/GroundManager.h"
#include "world/PlayersView.h"

namespace
{
/// Shows a drag that brings a merge nearer, wherever the player has put things: of the three that lie closest together
/// from the loneliest to the nearest that completes them, or to the nearest at all. It looks anew before each drag.
class MergeHand : public DragHand
{
public:
    DESCRIBE(MergeHand, (DragHand), ())

private:
    void OnStart() override
    {
        Aim();
        const bool isLed = CameraManager::instance && CameraManager::instance->IsMoving();
        if (!isLed && IsOutOfSight())
            Lead();
    }

    void DragEnded() override
    {
        Aim();
        LeadBack();
    }

    /// Who looks elsewhere may find the things under what is said of them, and is led back once, after a good look.
    void LeadBack()
    {
        constexpr int patience = 4;
        if (!IsOutOfSight())
            _unseenDrags = 0;
        else if (++_unseenDrags == patience && !std::exchange(_hasLedBack, true))
            Lead();
    }

    bool IsOutOfSight() const
    {
        const auto isSeen = [](const glm::vec3& point) { return IsWellInSight(point, glm::vec2(0)); };
        return attached && !Input::PointerIsDown() && !AppInterface::UIManager->AnyNonOverlayWindowOpen() &&
               !(isSeen(attached->GetPosition()) && isSeen(_locationToDragTo));
    }

    void Lead() const { LevelItems::Show((attached->GetPosition() + _locationToDragTo) / 2.f); }

    /// Whichever of them is taken.
    bool WasTapped() const override
    {
        const BaseItemScript* taken = GameLevel::Current ? GameLevel::Current->SelectedItem.Get() : nullptr;
        return removeOnTap && taken && taken->uniqueId == itemIdToAttachTo;
    }

    void Aim() override
    {
        LevelItems::Items items = GroundManager::ClosestTogether(RatherInSight());
        if (items.size() < 2 || std::ranges::any_of(items, &BaseItemScript::IsBeingDragged))
            return;
        std::ranges::stable_sort(items, {}, GroupSize);
        BaseItemScript& dragged = *items.front();

        // Two that lie side by side wait for a third, and not for each other.
        std::erase(items, &dragged);
        const LevelItems::Items group = GroupOf(dragged);
        if (group.size() < std::min(items.size() + 1, std::size_t(GroundManager::MinMergeCount)))
            std::erase_if(items, [&](BaseItemScript* item) { return std::ranges::find(group, item) != group.end(); });

        // The group's nearest one, so that the hand doesn't cross the others.
        const std::size_t largest = GroupSize(items.back());
        std::erase_if(items, [&](const BaseItemScript* item) { return GroupSize(item) < largest; });
        const BaseItemScript& other = *LevelItems::Nearest(items, dragged.GetPosition());
        _locationToDragTo = largest + 1 < GroundManager::MinMergeCount ? Beside(other, dragged) : other.GetPosition();
        AttachTo(dragged);
    }

    /// Enough of them to merge may lie behind what is said.
    LevelItems::Items RatherInSight() const
    {
        const LevelItems::Items items = LevelItems::WithId(itemIdToAttachTo, true);
        LevelItems::Items seen;
        std::ranges::copy_if(items, std::back_inserter(seen),
                             [](const BaseItemScript* item) { return IsWellInSight(item->GetPosition(), glm::vec2(0)); });
        return seen.size() < GroundManager::MinMergeCount ? items : seen;
    }

    /// Two don't merge: on top of the other, the dragged one would only push it away, and on a full board far.
    static glm::vec3 Beside(const BaseItemScript& other, const BaseItemScript& dragged)
    {
        const glm::ivec2 middle = other.GetGridPoint();
        std::optional<glm::ivec2> best;
        const auto effort = [&](glm::ivec2 cell)
        {
            return std::pair(LevelItems::Ground()->GetItemInPosition(cell) != nullptr,
                             glm::distance(GridUtil::ToCenter(cell), dragged.GetPosition()));
        };
        for (const glm::ivec2 cell : GroundManager::SpiralGridPoints(middle.x, middle.y, 1))
            if (cell != middle && dragged.IsPositionValid(cell) && (!best || effort(cell) < effort(*best)))
                best = cell;
        return GridUtil::ToCenter(best.value_or(middle));
    }

    static LevelItems::Items GroupOf(const BaseItemScript& item)
    {
        LevelItems::Items group;
        LevelItems::Ground()->GetSameNearbyObjects(item.GetGridPoint(), item.uniqueId, group, true, false);
        return group;
    }

    static std::size_t GroupSize(const BaseItemScript* item)
    {
        return std::min(GroupOf(*item).size(), std::size_t(GroundManager::MinMergeCount - 1)); // more complete no more
    }

    int _unseenDrags = 0; // in a row
    bool _hasLedBack = false;
};
REGISTER_TYPE(MergeHand)
}
