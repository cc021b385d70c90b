#pragma once

#include "engine/core/Event.h"
#include "engine/core/OrderedMap.h"
#include "engine/scene/Component.h"
#include "world/CellSet.h"
#include "world/GridUtil.h"
#include "world/Spiral.h"

#include <memory>
#include <optional>
#include <set>
#include <span>
#include <tuple>
#include <vector>

class BaseItemScript;
class GameLevel;
class Ground;
class ItemData;
class KeepsFree;
class UnlockArea;

/// The grid of a level: which cells are land, what stands on them, and what the player can reach.
class GroundManager : public Component
{
public:
    static constexpr int MinMergeCount = 3;
    static constexpr std::int64_t NoItem = -1;

    enum class Action
    {
        ADD,
        REMOVE
    };
    DESCRIBE_NESTED_ENUM(Action, ADD, REMOVE)

    CellRect nodeBounds{{0, 0}, {44, 44}};
    glm::ivec2 giftCell{0};                          // what comes from nowhere goes to the first free cell around it
    Ref<Ground> shadowContainer, highlightContainer; // where the styles below are laid
    std::string shadowQuad = "Shade";                // of a shaded cell
    std::string coverQuad = "Fog";                   // of a cell whose items are hidden
    std::string emptySpaceQuad;                      // of a cell that belongs to no area
    std::string highlightQuad = "Highlight";

    Event<BaseItemScript&, Action> ItemUpdated;
    static inline Event<BaseItemScript&, Action> StaticItemUpdated; // of every grid
    static inline Event<int> ItemPlaced;                            // the template id, also when no cell is found then

    // Set-up, by the level and its areas.
    void Setup(GameLevel& level);
    void RegisterPointsInArea(UnlockArea& area);
    void EmptyAllNonareaPoints();

    // Items.
    /// Places an item from its record. Refused, with a logged error: a second item with the same id, a cell outside.
    BaseItemScript* AddItem(const std::shared_ptr<ItemData>& record, bool addToCompendium, bool isCreating);
    /// Places a new item, without a cell at the first free one.
    BaseItemScript* AddItem(int itemID, std::optional<glm::ivec2> position = {});
    /// Takes the item off the level and out of the save, and destroys it.
    void RemoveItem(BaseItemScript& item);
    /// Writes or clears the item's footprint. False when a cell was somebody else's.
    bool UpdateBaseItemNodes(BaseItemScript& item, Action action, bool canReplace = false);

    const OrderedMap<std::int64_t, Ref<BaseItemScript>>& ItemInstances() const { return _itemInstances; }
    BaseItemScript* GetItemInPosition(glm::ivec2 cell) const;
    std::vector<BaseItemScript*> GetAllItems() const;
    std::vector<BaseItemScript*> GetItemsWithId(int itemId, bool onlyReachable = false);
    int GetCountOfItem(int itemId, bool onlyReachable = false);
    /// The first of them that can be seen and tapped, or else the first; none of none.
    BaseItemScript* FirstInSight(const std::vector<BaseItemScript*>& items) const;

    // Cells. Outside the bounds nothing is valid, shaded or covered, and there is no ground.
    const CellSet& ValidGroundSlots() const { return _validGroundSlots; }
    const CellSet& ReachableNodes() const { return _reachableNodes; }
    bool IsAreaValid(glm::ivec2 cell) const;
    /// Valid and not shaded: what stands here answers to the player.
    bool IsPositionInteractable(glm::ivec2 cell) const;
    bool IsAreaShaded(glm::ivec2 cell) const { return GetShadeCount(cell) > 0; }
    int GetShadeCount(glm::ivec2 cell) const;
    bool IsAreaCovered(glm::ivec2 cell) const;
    GroundType GetGroundType(glm::ivec2 cell) const;
    UnlockArea* GetOwningArea(glm::ivec2 cell) const;
    std::vector<glm::ivec2> GetSpacesWithGroundType(GroundType type, bool canReplace) const;
    int GetNumFreeSpaces() const;

    // What is kept free takes nothing that looks for a place. An item doesn't keep away itself, and what can be dragged
    // nothing `isRooted`.
    void AddKeeper(KeepsFree& keeper);
    void RemoveKeeper(const KeepsFree& keeper);
    bool IsKeptFree(glm::ivec2 cell, std::int64_t instanceId = NoItem, bool isRooted = false) const;

    // Shade counts its sources; `covered` also hides what stands there.
    void ShadeNode(glm::ivec2 cell, bool covered);
    void UnShadeNode(glm::ivec2 cell, bool covered);
    void HideShadedNode(glm::ivec2 cell);
    void ShowShadedNode(glm::ivec2 cell);
    void SetNodeHighlighted(glm::ivec2 cell, bool on);

    // Searches. An id of -1 is nobody's.
    /// Whether a footprint may stand here. With `canDisplace`, small draggable items that have a place to go to are no
    /// hindrance.
    bool IsPositionPlacable(glm::ivec2 position, glm::ivec2 size, std::int64_t instanceId, bool canDisplace,
                            GroundType groundTypes, int placingItemID) const;
    /// The start, then square rings around it.
    static Spiral SpiralGridPoints(int startX, int startZ, int radius) { return {{startX, startZ}, radius}; }
    std::optional<glm::ivec2> GetFreePositionForItemNearPosition(glm::ivec2 startingPosition, glm::ivec2 size,
                                                                 GroundType groundTypes,
                                                                 std::int64_t ignoreInstanceId = NoItem,
                                                                 int placingItemID = -1) const;
    std::optional<glm::vec3> GetFreePositionForItemNearPosition(const glm::vec3& startingPosition, glm::ivec2 size,
                                                                GroundType groundTypes,
                                                                std::int64_t ignoreInstanceId = NoItem,
                                                                int placingItemID = -1) const;
    /// The first free cell around `giftCell`. Nothing about it is random.
    std::optional<glm::ivec2> GetRandomFreeGridPointForItem(glm::ivec2 size, GroundType groundTypes,
                                                            int placingItemID) const;
    /// Where an item goes that was dropped where it can't stand.
    std::optional<glm::ivec2> GetDroppablePointNearPoint(glm::ivec2 gridPoint, const BaseItemScript& item) const;
    /// Adds the items of this kind that hang together with a cell. With `allowEmpty` the cell itself may hold anything;
    /// with `diagonal` its eight neighbours count, from there on only straight steps do.
    void GetSameNearbyObjects(glm::ivec2 pos, int itemID, std::vector<BaseItemScript*>& nearbyItems, bool diagonal,
                              bool allowEmpty) const;
    /// At least three of a kind that can be merged; empty when there are none.
    std::vector<BaseItemScript*> FindMergeableItems(bool onlyReachable);
    /// The three of them that can be dragged and lie closest, the one in the middle first; none when there are fewer.
    static std::vector<BaseItemScript*> ClosestTogether(std::vector<BaseItemScript*> items);
    void ShadeBasedOnReachability(std::span<const glm::ivec2> startNodes);
    /// From start to end, both included, over reachable cells; empty when there is no way.
    std::vector<glm::ivec2> FindPath(glm::ivec2 start, glm::ivec2 dest) const;

    /// A way over world points.
    struct Path
    {
        std::vector<glm::vec3> nodes;
        float GetDistanceAlongPath() const;
    };

    DESCRIBE(GroundManager, (Component),
             (nodeBounds, giftCell, shadowContainer, highlightContainer, shadowQuad, coverQuad, emptySpaceQuad,
              highlightQuad))

private:
    struct GroundNode
    {
        std::int64_t itemInstance = NoItem;
        GroundType groundTypes = GroundType::None;
        int shadeCount = 0;
        int coverCount = 0;
        bool isValid = false;
        bool isHighlighted = false;
        bool isShadedByReach = false; // one of the shade counts is the reachability's
        bool isViewStale = false;     // its item must be told of a new shade
        Ref<UnlockArea> owningArea;
    };

    const GroundNode* Node(glm::ivec2 cell) const;
    GroundNode* Node(glm::ivec2 cell) { return const_cast<GroundNode*>(std::as_const(*this).Node(cell)); }
    const std::string& ShadeStyle(const GroundNode& node) const;
    void ShowShade(glm::ivec2 cell);
    bool CanStepAside(const BaseItemScript& item) const;
    bool IsWalkable(glm::ivec2 cell) const;
    /// Finds what can be reached; gives the kinds of the items met there.
    std::vector<int> SpreadReach(std::span<const glm::ivec2> startNodes);
    static void Discover(int itemID);

    /// What a free cell was looked for. On a full board every item asks the same.
    using Search = std::tuple<int, int, GroundType, std::int64_t, int>;
    void Changed() { _hopeless.clear(); }

    Ref<GameLevel> _gameLevel;
    std::vector<GroundNode> _nodes; // row by row
    OrderedMap<std::int64_t, Ref<BaseItemScript>> _itemInstances;
    /// In the order in which their ids were first seen or asked for; an id stays when its last item has gone.
    OrderedMap<int, std::vector<Ref<BaseItemScript>>> _itemsByTemplate;
    mutable std::set<Search> _hopeless; // searches that found nothing since the grid last changed
    std::vector<Ref<KeepsFree>> _keepers;
    CellSet _validGroundSlots;
    CellSet _reachableNodes;
};
