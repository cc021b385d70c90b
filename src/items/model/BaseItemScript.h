#pragma once

#include "engine/core/Hms.h"
#include "engine/core/Sprite.h"
#include "engine/scene/SceneObject.h"
#include "frame/save/ItemData.h"
#include "frame/save/PersistedObjectBase.h"
#include "world/GridUtil.h"

#include <memory>
#include <optional>
#include <vector>

class BaseItemRendererScript;
class ConsumeOnMerge;
class GameLevel;
class GroundManager;
class IItemDropTarget;
class ItemDrag;
class ItemStorageCategory;
class ObtainingAndUsageInfo;
class UIScript;

enum class FlavorType
{
    Savory,
    Sweet
};
DESCRIBE_ENUM(FlavorType, Savory, Sweet)

/// Everything that stands on a board. Its template says what kind of thing it is, its record which one of them; what it
/// can do besides being dragged and merged is in other components on the same object.
class BaseItemScript : public PersistedObjectBase<ItemData>
{
public:
    // The template.
    int uniqueId = 0; // in saves and tables
    std::string displayName, itemDescription;
    int goldCost = 0;
    int dustGainedOnDiscovery = 0; // gold
    int goldPayout = 50;
    int energyPayout = 0;
    int itemPayoutMultiplier = 1;
    bool isDraggable = false;
    bool isWalkable = true;
    bool isTransportable = true; // to other levels
    bool isSafeToDelete = false;
    bool isSousGorm = false;
    bool instantTransport = false; // a reward of it goes straight home
    Ref<BaseItemScript> nextMergeItem;
    Ref<SceneObject> spawnVfxTemplate, destroyEffectTemplate;
    glm::ivec2 gridSize{1};
    GroundType placeableGroundTypes = GroundType::Default;
    bool showPlacementIndicators = false;
    Ref<SceneObject> placementIndicatorTemplate;
    Ref<SceneObject> UIRoot; // where its interface hangs
    Ref<ItemStorageCategory> storageCategory;
    int dailyOrderGoldReward = 0, dailyOrderExpReward = 0; // for each piece
    int dailyOrderRequiredQuantity = 1;
    bool canSpawnMergeBonusItem = false;      // a merge into it may offer more of them
    Ref<BaseItemScript> mergeBonusUnlockItem; // to be discovered first; none: always
    float mergeBonusSpawnRate = 0;
    glm::ivec3 mergeBonusOfferDurationHMS{0};
    int mergeBonusGemsUnlockCost = 0;
    int starRating = 0;
    std::vector<FlavorType> flavors;
    std::vector<int> flavorPoints; // beside them

    // This one item.
    std::int64_t instanceID = -1;
    Ref<GameLevel> Level; // none while it is on no grid
    Ref<SceneObject> attachedTappyHand;

    Event<> DragStarted, DragStopped;
    Event<> Selected, Deselected;
    Event<> Created; // placed for the first time
    Event<> AddedToLevel;
    Event<> Destroying;
    Event<> DestroyingPermanent; // used up
    Event<> Destroyed;
    /// The merged kind, what came of it, how often, and where.
    static inline Event<BaseItemScript&, BaseItemScript&, int, const glm::vec3&> ItemsMerged;

    // Its companions.
    BaseItemRendererScript* Renderer() const;
    UIScript* UI() const;
    /// Of its kind, not of this one item.
    ObtainingAndUsageInfo* ObtainingUsage() const;

    // Place. Without `shouldUpdateGround` neither the grid nor the save hears of a move.
    const glm::vec3& GetPosition() const { return Object().Position(); }
    glm::ivec2 GetGridPoint() const;
    CellRect GetGridRect() const { return {GetGridPoint(), gridSize}; }
    glm::vec3 GetSize() const { return {gridSize.x, 0, gridSize.y}; }
    void SetPosition(const glm::vec3& point, bool shouldUpdateGround);
    void SetGridPoint(glm::ivec2 cell, bool shouldUpdateGround);
    bool IsPositionValid(glm::ivec2 cell) const;
    bool _IsInPlacablePosition() const { return IsPositionValid(GetGridPoint()); }
    bool IsItemShaded() const;
    /// The cells before it, as points of the world. Slots outside the grid stay at the origin, behind the others.
    std::vector<glm::vec3> GetFrontCells() const;
    glm::vec3 GetRandomFrontCellPosition() const;
    std::vector<glm::vec3> GetBorderCells() const;
    void LookAt(const glm::vec3& point);
    void LookAt(const BaseItemScript& item) { LookAt(item.GetPosition()); }
    /// Where a new item of a kind could come out of this one.
    std::optional<glm::ivec2> FreeCellNearby(const BaseItemScript& kind, int placingItemID = -1) const;
    /// None when there is no room. The caller shows how it got there.
    BaseItemScript* PlaceNearby(const BaseItemScript& kind);

    // Its record.
    std::string ID() const override { return std::to_string(instanceID); }
    PersistedObjectRegistrationMode RegistrationMode() const override
    {
        return PersistedObjectRegistrationMode::Manual;
    }
    void SetInstanceId(std::int64_t id) { instanceID = id; }
    /// The live one, shared with the save.
    const std::shared_ptr<::ItemData>& ItemData() const { return InternalState; }
    using PersistedObjectBase::LoadState;
    void LoadState() override {}
    void LoadState(const std::shared_ptr<StateRecord>& record) override;
    void LoadDefaultState() override;
    void LoadDefaultState(std::int64_t instanceId);
    void NotifyStateChanged() override;
    /// Finds its companions. The grid calls it for records that start anew; otherwise creation does.
    void Setup();
    void InvokeAddedToLevel(bool created);

    bool IsSelected() const { return _isSelected; }
    void SetSelected(bool isTrue);

    // What the camera tells while a finger drags the item.
    bool IsBeingDragged() const { return _drag != nullptr; }
    void OnItemDragStart();
    void OnItemDrag(const glm::vec3& groundPoint);
    void OnItemDragStop();

    /// Merges what hangs together with a cell, this item included. False when there are fewer than three.
    bool TryToMerge(glm::ivec2 cell);
    /// Every three become one of the next kind. Gives the delay after which the results show.
    static float MergeItems(std::vector<BaseItemScript*> items, float delay);
    static void CreateMergeResult(BaseItemScript& prefab, const glm::vec3& point, float delay);

    // The end. It is permanent when the item is used up, not when it goes on elsewhere. Called twice, the second call
    // does nothing.
    void DestroySelf(bool isPermanent, bool shouldPlayVFX);
    /// Leaves the model behind, in the world or under `parent`.
    SceneObject* DetachModelAndDestroy(SceneObject* parent, bool permanent);
    /// A model of its own, for windows and showcases.
    SceneObject* InstantiateModel(SceneObject* parent) const;

    virtual void Activate();
    void ShowSuggestion(const SceneObject& effect);
    void DestroySuggestion();

    // Questions.
    virtual Sprite Icon() const;
    bool IsDiscovered() const;
    int StoredQuantity() const;
    bool HasAnyStored() const { return StoredQuantity() > 0; }
    const BaseItemScript& LastItemInMergeChain() const;
    bool CanBeTransported() const;
    bool IsItemMergeable() const { return nextMergeItem || consumeOnMergeScript; }
    TimeSpan MergeBonusOfferDuration() const { return FromHMS(mergeBonusOfferDurationHMS); }
    int PointsTowardsFlavor(FlavorType flavor) const;
    std::string SpriteAtlasName() const { return std::to_string(uniqueId); }
    std::string SpriteTag() const;
    const std::string& RichDisplayName(int /*fontSize*/) const { return displayName; }
    SceneObject& TappyHandAnchor() const;
    void SetTappyHand(SceneObject* hand) { attachedTappyHand = hand; }
    IItemDropTarget* DropTarget() const { return _dropTarget; }
    /// The pantry lacks it for what a waiting notification wants.
    bool IsNeeded() const;
    /// Whether it is a missing ingredient, or one of a missing ingredient, so many levels down.
    static bool IsItemNeededToMakeItem(const BaseItemScript& itemToCheck, const BaseItemScript& toMakeItem, int levels);

    BaseItemScript();
    ~BaseItemScript() override;

    DESCRIBE(BaseItemScript, (ObservableComponent),
             (uniqueId, displayName, itemDescription, goldCost, dustGainedOnDiscovery, goldPayout, energyPayout,
              itemPayoutMultiplier, isDraggable, isWalkable, isTransportable, isSafeToDelete, isSousGorm,
              instantTransport, nextMergeItem, spawnVfxTemplate, destroyEffectTemplate, gridSize, placeableGroundTypes,
              showPlacementIndicators, placementIndicatorTemplate, UIRoot, _tappyHandAnchor, storageCategory,
              dailyOrderGoldReward, dailyOrderExpReward, dailyOrderRequiredQuantity, canSpawnMergeBonusItem,
              mergeBonusUnlockItem, mergeBonusSpawnRate, mergeBonusOfferDurationHMS, mergeBonusGemsUnlockCost,
              starRating, flavors, flavorPoints, Icon, IsDiscovered, IsNeeded, StoredQuantity, HasAnyStored, SpriteTag))

protected:
    void OnCreated() override { Setup(); }
    void OnStart() override;

private:
    GroundManager* Ground() const;
    std::vector<glm::vec3> FrontCellsOnGrid() const;
    void LoadComponents();
    void ComponentChanged() { NotifyStateChanged(); }
    static void PutModelBelow(SceneObject& model, SceneObject* parent);
    void ShowEffect(const SceneObject* effectTemplate) const;

    Ref<SceneObject> _tappyHandAnchor;
    Ref<SceneObject> _suggestion;
    mutable Ref<BaseItemRendererScript> _renderer;
    mutable Ref<UIScript> _ui;
    mutable Ref<ObtainingAndUsageInfo> _obtainingUsage;

    std::vector<IPersistedObject*> _persistedComponents; // on the same object, so they live as long
    std::unique_ptr<ItemDrag> _drag;                     // while a finger holds it
    IItemDropTarget* _dropTarget = nullptr;
    ConsumeOnMerge* consumeOnMergeScript = nullptr;
    bool _isLoading = false; // its components' states are not complete yet
    bool _isSelected = false;
    bool _hasSetup = false;
};
