#include "items/model/BaseItemScript.h"

#include "engine/core/Random.h"
#include "engine/core/Types.h"
#include "engine/scene/SceneObject.h"
#include "frame/AppInterface.h"
#include "frame/save/UniqueIDManager.h"
#include "hud/overlays/UIScript.h"
#include "items/info/ObtainingAndUsageInfo.h"
#include "items/kinds/ConsumeOnMerge.h"
#include "items/merge/IItemDropTarget.h"
#include "items/merge/ItemDrag.h"
#include "items/model/ItemFactory.h"
#include "items/storage/ItemStorageCategory.h"
#include "items/storage/StoredItemManager.h"
#include "items/view/BaseItemRendererScript.h"
#include "items/view/BaseItemSelectionUIScript.h"
#include "kitchen/recipes/RecipeInfoExt.h"
#include "progression/compendium/CompendiumManager.h"
#include "store/notifications/NotificationManager.h"
#include "world/GameLevel.h"
#include "world/GroundManager.h"

REGISTER_TYPE(BaseItemScript)

BaseItemScript::BaseItemScript() = default;
BaseItemScript::~BaseItemScript() = default;

void BaseItemScript::Setup()
{
    if (std::exchange(_hasSetup, true))
        return;
    _dropTarget = Find<IItemDropTarget>();
    consumeOnMergeScript = Find<ConsumeOnMerge>();
    for (IPersistedObject* component : Object().FindAll<IPersistedObject>())
        if (component != this)
        {
            _persistedComponents.push_back(component);
            component->StateChanged.Add(this, &BaseItemScript::ComponentChanged);
        }
}

void BaseItemScript::OnStart()
{
    ShowEffect(spawnVfxTemplate);
}

void BaseItemScript::InvokeAddedToLevel(bool created)
{
    if (created)
        Created.Raise();
    AddedToLevel.Raise();
}

// ---- Companions

BaseItemRendererScript* BaseItemScript::Renderer() const
{
    if (!_renderer)
        _renderer = Find<BaseItemRendererScript>();
    return _renderer;
}

UIScript* BaseItemScript::UI() const
{
    if (!_ui)
        _ui = Find<UIScript>();
    return _ui;
}

ObtainingAndUsageInfo* BaseItemScript::ObtainingUsage() const
{
    if (!_obtainingUsage)
        if (const BaseItemScript* prefab = ItemFactory::GetPrefabBaseItem(uniqueId))
            _obtainingUsage = prefab->Find<ObtainingAndUsageInfo>();
    return _obtainingUsage;
}

// ---- Place

GroundManager* BaseItemScript::Ground() const
{
    return Level ? Level->Ground.Get() : nullptr;
}

glm::ivec2 BaseItemScript::GetGridPoint() const
{
    return GridUtil::ToGridPoint(GetPosition(), gridSize);
}

void BaseItemScript::SetPosition(const glm::vec3& point, bool shouldUpdateGround)
{
    GroundManager* ground = shouldUpdateGround ? Ground() : nullptr;
    if (ground)
        ground->UpdateBaseItemNodes(*this, GroundManager::Action::REMOVE);
    Object().SetLocalPosition({point.x, 0, point.z});
    if (!ground)
        return;
    ground->UpdateBaseItemNodes(*this, GroundManager::Action::ADD);
    NotifyStateChanged();
}

void BaseItemScript::SetGridPoint(glm::ivec2 cell, bool shouldUpdateGround)
{
    SetPosition(GridUtil::ToCenter(cell, gridSize), shouldUpdateGround);
}

bool BaseItemScript::IsPositionValid(glm::ivec2 cell) const
{
    const GroundManager* ground = Ground();
    return ground && ground->IsPositionPlacable(cell, gridSize, instanceID, true, placeableGroundTypes, uniqueId);
}

bool BaseItemScript::IsItemShaded() const
{
    const GroundManager* ground = Ground();
    return ground && ground->IsAreaShaded(GetGridPoint());
}

std::vector<glm::vec3> BaseItemScript::FrontCellsOnGrid() const
{
    const int width = gridSize.x;
    std::vector<glm::vec3> cells;
    const GroundManager* ground = Ground();
    for (int x = 0; ground && x <= width; ++x)
        for (int z = 0; z <= width; ++z)
            if (x == width || z == width)
                if (const glm::vec3 point = GetPosition() + glm::vec3(x, 0, z);
                    ground->nodeBounds.Contains(GridUtil::ToGridPoint(point)))
                    cells.push_back(point);
    return cells;
}

std::vector<glm::vec3> BaseItemScript::GetFrontCells() const
{
    std::vector<glm::vec3> cells = FrontCellsOnGrid();
    cells.resize(std::size_t(2 * gridSize.x + 1));
    return cells;
}

glm::vec3 BaseItemScript::GetRandomFrontCellPosition() const
{
    const std::vector<glm::vec3> cells = FrontCellsOnGrid();
    if (cells.empty())
        return GetPosition();
    const int count = std::min(int(cells.size()), std::max(1, 2 * gridSize.x)); // the last one is never drawn
    return cells[std::size_t(Random::Range(0, count))];
}

std::vector<glm::vec3> BaseItemScript::GetBorderCells() const
{
    const int width = gridSize.x;
    std::vector<glm::vec3> cells;
    for (int i = 0; i < width; ++i)
        for (const int side : {-1, width})
            cells.push_back(GetPosition() + glm::vec3(i, 0, side));
    for (int i = 0; i < width; ++i)
        for (const int side : {-1, width})
            cells.push_back(GetPosition() + glm::vec3(side, 0, i));
    return cells;
}

void BaseItemScript::LookAt(const glm::vec3& point)
{
    Renderer()->LookAt(point);
}

std::optional<glm::ivec2> BaseItemScript::FreeCellNearby(const BaseItemScript& kind, int placingItemID) const
{
    const GroundManager* ground = Ground();
    if (!ground)
        return {};
    return ground->GetFreePositionForItemNearPosition(GetGridPoint(), kind.gridSize, kind.placeableGroundTypes,
                                                      GroundManager::NoItem, placingItemID);
}

BaseItemScript* BaseItemScript::PlaceNearby(const BaseItemScript& kind)
{
    const auto cell = FreeCellNearby(kind);
    return cell ? Ground()->AddItem(kind.uniqueId, cell) : nullptr;
}

// ---- Record

void BaseItemScript::LoadState(const std::shared_ptr<StateRecord>& record)
{
    PersistedObjectBase::LoadState(record);
    instanceID = InternalState->instanceID;
    SetGridPoint(InternalState->Position(), false);
    LoadComponents();
}

void BaseItemScript::LoadDefaultState()
{
    LoadDefaultState(AppInterface::UniqueIDManager->GetUniqueID());
}

void BaseItemScript::LoadDefaultState(std::int64_t id)
{
    PersistedObjectBase::LoadDefaultState();
    InternalState->instanceID = id;
    InternalState->templateID = uniqueId;
    LoadComponents();
}

void BaseItemScript::LoadComponents()
{
    // A component may save itself while it loads. The record must not hear of it before all of them are complete.
    _isLoading = true;
    for (IPersistedObject* component : _persistedComponents)
    {
        const auto* stored = InternalState->componentData.Get(component->ID());
        if (stored && *stored)
            component->LoadState(*stored);
        else
            component->LoadDefaultState();
    }
    _isLoading = false;
    NotifyStateChanged();
}

void BaseItemScript::NotifyStateChanged()
{
    if (_isLoading || !InternalState)
        return;
    InternalState->SetPosition(GetGridPoint());
    for (const IPersistedObject* component : _persistedComponents)
        InternalState->componentData[component->ID()] = component->State();
    PersistedObjectBase::NotifyStateChanged();
}

// ---- Selection and drag

void BaseItemScript::SetSelected(bool isTrue)
{
    if (_isSelected == isTrue)
        return;
    _isSelected = isTrue;
    (isTrue ? Selected : Deselected).Raise();
    if (UIScript* ui = UI())
    {
        ui->ShowSelectionUI(isTrue);
        if (auto* selection = ui->SelectionUIInstance())
            selection->SetRangeVisibility(false);
    }
}

void BaseItemScript::OnItemDragStart()
{
    if (_drag || !Level)
        return;
    _drag = std::make_unique<ItemDrag>(*this);
    DragStarted.Raise();
}

void BaseItemScript::OnItemDrag(const glm::vec3& groundPoint)
{
    if (_drag && Level)
        _drag->MoveTo(groundPoint);
}

void BaseItemScript::OnItemDragStop()
{
    const std::unique_ptr<ItemDrag> drag = std::move(_drag);
    if (drag && drag->Drop())
        DragStopped.Raise();
}

// ---- The end

void BaseItemScript::DestroySelf(bool isPermanent, bool shouldPlayVFX)
{
    if (!Level)
        return;
    Destroying.Raise();
    if (isPermanent)
        DestroyingPermanent.Raise();
    if (!Level) // a listener was faster
        return;
    SetSelected(false);
    if (shouldPlayVFX)
        ShowEffect(destroyEffectTemplate);
    Ground()->RemoveItem(*this);
    Destroyed.Raise();
}

SceneObject* BaseItemScript::DetachModelAndDestroy(SceneObject* parent, bool permanent)
{
    SceneObject* model = Renderer()->RenderQuadsContainer;
    PutModelBelow(*model, parent);
    if (Level)
        DestroySelf(permanent, false);
    else
        DestroyNow(&Object());
    return model;
}

SceneObject* BaseItemScript::InstantiateModel(SceneObject* parent) const
{
    SceneObject& model = Renderer()->CopyModel();
    PutModelBelow(model, parent);
    return &model;
}

void BaseItemScript::PutModelBelow(SceneObject& model, SceneObject* parent)
{
    model.SetParent(parent);
    if (!parent)
        return;
    model.SetLocalPosition(glm::vec3(0));
    model.SetLocalRotation({1, 0, 0, 0});
    model.SetLocalScale(1);
}

void BaseItemScript::ShowEffect(const SceneObject* effectTemplate) const
{
    if (effectTemplate)
        Instantiate(*effectTemplate).SetPosition(GetPosition());
}

void BaseItemScript::Activate()
{
    Log::Info("activating a base item");
}

void BaseItemScript::ShowSuggestion(const SceneObject& effect)
{
    DestroySuggestion();
    _suggestion = &Instantiate(effect, &Object());
}

void BaseItemScript::DestroySuggestion()
{
    Destroy(_suggestion);
    _suggestion = nullptr;
}

// ---- Questions

Sprite BaseItemScript::Icon() const
{
    const BaseItemRendererScript* renderer = Renderer();
    return renderer ? renderer->iconSprite : Sprite();
}

bool BaseItemScript::IsDiscovered() const
{
    return AppInterface::CompendiumManager->IsItemUnlocked(uniqueId);
}

int BaseItemScript::StoredQuantity() const
{
    return AppInterface::StoredItemManager->GetCountOfItem(uniqueId);
}

const BaseItemScript& BaseItemScript::LastItemInMergeChain() const
{
    const BaseItemScript* last = this;
    while (last->nextMergeItem)
        last = last->nextMergeItem;
    return *last;
}

bool BaseItemScript::CanBeTransported() const
{
    const GroundManager* ground = Ground();
    return isDraggable && isTransportable && ground && ground->IsPositionInteractable(GetGridPoint());
}

int BaseItemScript::PointsTowardsFlavor(FlavorType flavor) const
{
    const auto place = std::size_t(std::find(flavors.begin(), flavors.end(), flavor) - flavors.begin());
    return place < flavors.size() && place < flavorPoints.size() ? flavorPoints[place] : 0;
}

bool BaseItemScript::IsNeeded() const
{
    constexpr int levels = 3;
    const auto& waiting = AppInterface::NotificationManager->QueuedNotifications();
    return std::any_of(waiting.begin(), waiting.end(),
                       [this](const QueuedNotification& notification)
                       {
                           if (notification.requiredItemId < 0)
                               return false;
                           const BaseItemScript* wanted = ItemFactory::GetPrefabBaseItem(notification.requiredItemId);
                           return wanted && wanted->StoredQuantity() < notification.requiredItemCount &&
                                  (wanted->uniqueId == uniqueId || IsItemNeededToMakeItem(*this, *wanted, levels));
                       });
}

bool BaseItemScript::IsItemNeededToMakeItem(const BaseItemScript& itemToCheck, const BaseItemScript& toMakeItem,
                                            int levels)
{
    if (levels <= 0)
        return false;
    for (const auto& recipe : toMakeItem.ObtainingUsage()->GetCraftableFromRecipeInfos())
        for (const auto& [ingredient, count] : RecipeInfoExt::BaseItemIngredients(recipe))
            if (ingredient && ingredient->StoredQuantity() < count &&
                (ingredient->uniqueId == itemToCheck.uniqueId ||
                 IsItemNeededToMakeItem(itemToCheck, *ingredient, levels - 1)))
                return true;
    return false;
}

std::string BaseItemScript::SpriteTag() const
{
    return fmt::format("<sprite name=\"{}\">", SpriteAtlasName());
}

SceneObject& BaseItemScript::TappyHandAnchor() const
{
    return _tappyHandAnchor ? *_tappyHandAnchor : Object();
}
