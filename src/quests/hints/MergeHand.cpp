#include "engine/core/Input.h"
#include "frame/AppInterface.h"
#include "quests/LevelItems.h"
#include "quests/hints/DragHand.h"
#include "ui/menus/UIManager.h"
#include "world/CameraManager.h"
#include "world/GroundManager.h"
#include "world/PlayersView.h"

namespace
{
/// Shows a drag that merges, wherever the player has put things: of the three that lie closest together, one onto the
/// others. When no three would touch, it lays two side by side first. It looks anew before each drag.
class MergeHand : public DragHand
{
public:
    DESCRIBE(MergeHand, (DragHand), ())

private:
    /// Rather to where nothing else lies, then one that merges, then onto others, then a short one.
    using Effort = std::tuple<bool, bool, bool, float>;
    static constexpr Effort hopeless{true, true, true, std::numeric_limits<float>::max()};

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

    void Aim() override
    {
        const int before = std::exchange(_lying, int(LevelItems::WithId(itemIdToAttachTo, false).size()));
        const bool someWereMerged = before - _lying >= GroundManager::MinMergeCount; // these or others
        const LevelItems::Items pieces = someWereMerged ? LevelItems::Items() : ThreePieces();
        if (std::ranges::any_of(pieces, &BaseItemScript::IsBeingDragged))
            return;
        BaseItemScript* dragged = nullptr;
        Effort least = hopeless;
        for (BaseItemScript* piece : pieces | std::views::reverse) // the one in the middle rather stays
            for (const BaseItemScript* other : pieces)
                for (const glm::ivec2 cell : CellRect{other->GetGridPoint() - 1, glm::ivec2(3)})
                    if (const Effort effort = EffortOf(*piece, cell); effort < least)
                    {
                        least = effort;
                        dragged = piece;
                        _locationToDragTo = GridUtil::ToCenter(cell);
                    }
        if (dragged)
            AttachTo(*dragged);
        else
            attached = nullptr;
    }

    /// Rather such as are in sight: others may lie behind what is said.
    LevelItems::Items ThreePieces() const
    {
        const LevelItems::Items all = LevelItems::WithId(itemIdToAttachTo, true);
        LevelItems::Items seen = all;
        std::erase_if(seen,
                      [](const BaseItemScript* piece) { return !IsWellInSight(piece->GetPosition(), glm::vec2(0)); });
        seen = GroundManager::ClosestTogether(std::move(seen));
        return seen.empty() ? GroundManager::ClosestTogether(all) : seen;
    }

    static Effort EffortOf(BaseItemScript& piece, glm::ivec2 cell)
    {
        const GroundManager& ground = *LevelItems::Ground();
        const BaseItemScript* there = ground.GetItemInPosition(cell);
        const bool isOnto = there && there->uniqueId == piece.uniqueId;
        LevelItems::Items touching{&piece}; // where it lay, it joins nothing any more
        ground.GetSameNearbyObjects(cell, piece.uniqueId, touching, true, true);
        const bool merges = touching.size() >= GroundManager::MinMergeCount;
        // Two don't merge: one would only push the other away. All else makes way, if only to where the piece lay.
        const bool staysThere = touching.size() == 2 && !isOnto && (!there || there->isDraggable) &&
                                ground.IsPositionPlacable(cell, piece.gridSize, (there ? there : &piece)->instanceID,
                                                          false, piece.placeableGroundTypes, piece.uniqueId);
        if (there == &piece || !(merges || staysThere))
            return hopeless;
        return {there && !isOnto, !merges, !isOnto, glm::distance(GridUtil::ToCenter(cell), piece.GetPosition())};
    }

    int _lying = 0;       // at the drag before, also in the fog
    int _unseenDrags = 0; // in a row
    bool _hasLedBack = false;
};
REGISTER_TYPE(MergeHand)
}
