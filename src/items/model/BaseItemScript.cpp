/*
 * Ties together an item's template, its record and the components on its object, from setup to
 * destruction. Setup collects the persisted components, and loading hands each its part of the
 * record, so Setup has to come first. From then on a change in a component runs through
 * NotifyStateChanged, which writes place and component states into the record before the base
 * class hears of it. A drag is an ItemDrag that exists only while the item is held, and its
 * presence alone changes how moves and saves behave.
 */
#include "items/model/BaseItemScript.h"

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
#include "items/view/BaseItemRendererScript.h"
#include "items/view/BaseItemSelectionUIScript.h"
#include "world/GameLevel.h"
#include "world/GroundManager.h"

REGISTER_TYPE(BaseItemScript)

BaseItemScript::BaseItemScript() = default;
BaseItemScript::~BaseItemScript() = default;

void BaseItemScript::Setup()
{
    // Creation and the grid may both call this. A second pass would list and subscribe each
    // component twice.
    if (std::exchange(_hasSetup, true))
        return;
    _dropTarget = Find<IItemDropTarget>();
    consumeOnMergeScript = Find<ConsumeOnMerge>();
    // The item is a persisted object itself and has to be skipped, or it would store its record
    // inside that same record.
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
    // Looked up on the prefab and remembered. While nothing is found, each call searches again.
    if (!_obtainingUsage)
        if (const BaseItemScript* prefab = ItemFactory::GetPrefabBaseItem(uniqueId))
            _obtainingUsage = prefab->Find<ObtainingAndUsageInfo>();
    return _obtainingUsage;
}

// ---- Record

void BaseItemScript::LoadState(const std::shared_ptr<StateRecord>& record)
{
    PersistedObjectBase::LoadState(record);
    instanceID = InternalState->instanceID;
    // The place comes from the record, so neither grid nor record is told of this move.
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
        // A component with no entry in the record, or an empty one, starts from its defaults.
        const auto* stored = InternalState->componentData.Get(component->ID());
        if (stored && *stored)
            component->LoadState(*stored);
        else
            component->LoadDefaultState();
    }
    _isLoading = false;
    // One notice after the flag is down writes all the states together.
    NotifyStateChanged();
}

void BaseItemScript::NotifyStateChanged()
{
    // Nothing is written before there is a record, nor while components are loading.
    if (_isLoading || !InternalState)
        return;
    if (!IsBeingDragged()) // until it is put down its place is where it was lifted
        InternalState->SetPosition(GetGridPoint());
    // ComponentChanged does not say who changed, so all states are written again.
    for (const IPersistedObject* component : _persistedComponents)
        InternalState->componentData[component->ID()] = component->State();
    PersistedObjectBase::NotifyStateChanged();
}

// ---- Selection and drag

void BaseItemScript::SetSelected(bool isTrue)
{
    // Setting the same value again raises no event.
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
    // IsBeingDragged turns true only once the ItemDrag is fully built, but before the listeners of
    // DragStarted run.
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
    // The drag leaves _drag before the drop, so IsBeingDragged is already false and SetPosition
    // accepts a ground update again. Held in a local, it lives until the function ends.
    const std::unique_ptr<ItemDrag> drag = std::move(_drag);
    // After a merge the item may be gone, so nothing of it is touched when Drop gives false.
    if (drag && drag->Drop())
        DragStopped.Raise();
}

// ---- The end

void BaseItemScript::DestroySelf(bool isPermanent, bool shouldPlayVFX)
{
    // Level doubles as the sign that the item is still on a grid.
    if (!Level)
        return;
    // Raised before removal, so listeners still find the item in its place.
    Destroying.Raise();
    if (isPermanent)
        DestroyingPermanent.Raise();
    if (!Level) // a listener was faster
        return;
    SetSelected(false);
    if (shouldPlayVFX)
        ShowEffect(destroyEffectTemplate);
    // Comes after selection and effect, which still need the item and its position.
    Ground()->RemoveItem(*this);
    Destroyed.Raise();
}

SceneObject* BaseItemScript::DetachModelAndDestroy(SceneObject* parent, bool permanent)
{
    // The model is taken out first, so that it does not go down with the item. It is the caller's
    // to destroy, as FlyTogether does.
    SceneObject* model = Renderer()->RenderQuadsContainer;
    PutModelBelow(*model, parent);
    // An item on no level raises none of the destroy events.
    if (Level)
        DestroySelf(permanent, false);
    else
        DestroyNow(&Object());
    return model;
}

SceneObject* BaseItemScript::InstantiateModel(SceneObject* parent) const
{
    // Works on a copy, so the item keeps its own model.
    SceneObject& model = Renderer()->CopyModel();
    PutModelBelow(model, parent);
    return &model;
}

void BaseItemScript::PutModelBelow(SceneObject& model, SceneObject* parent)
{
    model.SetParent(parent);
    // Without a parent the transform is not reset, so a merge flight can start from the model's
    // own place and size.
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
    // An item shows one suggestion at a time; the old one makes way.
    DestroySuggestion();
    _suggestion = &Instantiate(effect, &Object());
}

void BaseItemScript::DestroySuggestion()
{
    Destroy(_suggestion);
    _suggestion = nullptr;
}
