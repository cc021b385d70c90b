/*
 * Collects the pictures of an item's model and controls whether they are shown, greyed, tinted,
 * outlined or turned, and which effect hangs on them. Tints and outlines go through the list that
 * TakePictures builds, so a changed model needs a new list. Whether the model shows depends on the
 * item's own switch together with the state of its cell, which UpdateViewState weighs up. A
 * rotation set through SetModelRotation is applied to the model and also written to the saved
 * state.
 */
#include "items/view/BaseItemRendererScript.h"

#include "engine/core/Types.h"
#include "engine/scene/SceneObject.h"
#include "engine/view/Animator.h"
#include "engine/view/Collider.h"
#include "engine/view/Picture.h"
#include "items/kinds/Harvestable.h"
#include "items/model/BaseItemScript.h"
#include "world/GameLevel.h"
#include "world/GroundManager.h"

REGISTER_TYPE(ItemRendererState)
REGISTER_TYPE(BaseItemRendererScript)

void BaseItemRendererScript::OnCreated()
{
    _collider = Object().FindBelow<Collider>();
    animator = RenderQuadsContainer->FindBelow<Animator>();
    FinishModel(*RenderQuadsContainer);
    TakePictures();
}

void BaseItemRendererScript::TakePictures()
{
    _pictures.clear();
    _initialTints.clear();
    // The box starts as the item's own position and only grows, so it contains that point even
    // when no picture is near it.
    localBounds = {};
    for (Picture* picture : RenderQuadsContainer->FindAllBelow<Picture>())
    {
        _pictures.emplace_back(picture);
        _initialTints.push_back(picture->tint);
        // A picture stands on its foot: one of size 2 at the item's position spans -1 to 1
        // sideways and 0 to 2 upwards.
        const glm::vec3 foot = picture->Object().Position() - Object().Position();
        const float size = picture->size * picture->Object().Scale().y;
        localBounds.min = glm::min(localBounds.min, foot - glm::vec3(size / 2, 0, size / 2));
        localBounds.max = glm::max(localBounds.max, foot + glm::vec3(size / 2, size, size / 2));
    }
    radius = glm::distance(localBounds.min, localBounds.max) / 2;
}

void BaseItemRendererScript::ReplaceModelsWithBillboard()
{
    for (Picture* picture : _pictures)
        if (picture)
            picture->SetEnabled(false);
    for (SceneObject* child : RenderQuadsContainer->Children())
        child->SetActive(false);
    // Created only after the other children were switched off, or it would be switched off with
    // them.
    Picture& billboard = SceneObject::Create("Billboard", RenderQuadsContainer).Add<Picture>();
    billboard.sprite = iconSprite;
    billboard.size = localBounds.max.y - localBounds.min.y;
    billboard.tint = billboardMaterial;
    billboard.shadow = 0;
    _pictures = {&billboard};
    // Tint pairs both lists by index, so they have to be replaced together.
    _initialTints = {billboardMaterial};
}

SceneObject& BaseItemRendererScript::CopyModel() const
{
    SceneObject& model = Instantiate(*RenderQuadsContainer);
    FinishModel(model);
    return model;
}

void BaseItemRendererScript::FinishModel(const SceneObject& model) const
{
    for (Picture* picture : model.FindAllBelow<Picture>())
    {
        if (!picture->sprite)
            picture->sprite = iconSprite;
        picture->shadow *= hasBlobShadow ? blobShadowSize : 0;
    }
}

// ---- Seen or not

void BaseItemRendererScript::SetVisible(bool visible)
{
    if (_visible == visible)
        return;
    _visible = visible;
    // UpdateViewState gives up when there is no ground, so hiding must not be left to it.
    if (!visible)
        RenderQuadsContainer->SetActive(false);
    UpdateViewState();
}

void BaseItemRendererScript::UpdateViewState()
{
    const BaseItemScript& item = *BaseItem();
    const GroundManager* ground = item.Level ? item.Level->Ground.Get() : nullptr;
    if (!ground)
        return;
    const glm::ivec2 cell = item.GetGridPoint();
    // Outside the ground there is no cell to ask about, and a visible model stays as it is. A
    // hidden one may go on, since the conditions below then never reach the questions to the
    // ground.
    if (_visible && !ground->nodeBounds.Contains(cell))
        return;

    const bool isDragged = item.IsBeingDragged();
    // Dragging overrides both cover and shade, while visibleInClouds overrides cover alone: such a
    // model still turns grey if its cell is shaded.
    const bool isHidden = !_visible || (ground->IsAreaCovered(cell) && !visibleInClouds && !isDragged);
    const bool isFree = !isHidden && (isDragged || !ground->IsAreaShaded(cell));
    RenderQuadsContainer->SetActive(!isHidden);
    if (!isHidden)
        SetGreyedOut(!isFree);
    if (_collider)
        _collider->SetEnabled(isFree);
    if (idleVFXObject)
        idleVFXObject->SetActive(isFree);
    if (spawnedEffect)
        spawnedEffect->SetActive(isFree);
}

void BaseItemRendererScript::SetGreyedOut(bool greyedOut)
{
    if (_greyedOut == greyedOut)
        return;
    _greyedOut = greyedOut;
    if (!greyedOutMaterial)
        return Tint(greyedOut ? greyedOutColor : Color());
    for (Picture* picture : _pictures)
        if (picture)
            picture->isGrey = greyedOut;
}

void BaseItemRendererScript::Tint(const Color& color)
{
    // Always starts from the initial tints, so that one tint replaces the last instead of being
    // multiplied onto it.
    for (std::size_t i = 0; i < _pictures.size(); ++i)
        if (_pictures[i])
            _pictures[i]->tint = _initialTints[i] * color;
}

Routine BaseItemRendererScript::Flash()
{
    Tint(damageFlashColor);
    co_await Seconds(0.15f);
    Tint({});
}

void BaseItemRendererScript::ChangeOutlineColor(const Color& color)
{
    for (Picture* picture : _pictures)
        if (picture)
            picture->outline = color;
}

// ---- Rotation

float BaseItemRendererScript::Yaw(const glm::vec3& direction)
{
    // Measured from the z axis towards the x axis: (0, 0, 1) gives 0 and (1, 0, 0) gives 90.
    return glm::degrees(std::atan2(direction.x, direction.z));
}

void BaseItemRendererScript::LoadState(const std::shared_ptr<StateRecord>& record)
{
    PersistedItemComponent::LoadState(record);
    // Only applied, since SetModelRotation would report a change for what has just been loaded.
    ApplyRotation(InternalState->modelRotation);
}

void BaseItemRendererScript::LoadDefaultState()
{
    PersistedItemComponent::LoadDefaultState();
    // With no record the angle comes from the model as it was built, by seeing where its rotation
    // turns the z axis.
    SetModelRotation(Yaw(RenderQuadsContainer->LocalRotation() * glm::vec3(0, 0, 1)));
}

void BaseItemRendererScript::SetModelRotation(float degrees)
{
    ApplyRotation(degrees);
    InternalState->modelRotation = degrees;
    NotifyStateChanged();
}

void BaseItemRendererScript::ApplyRotation(float degrees)
{
    _modelRotation = degrees;
    RenderQuadsContainer->SetLocalRotation(glm::angleAxis(glm::radians(degrees), glm::vec3(0, 1, 0)));
}

void BaseItemRendererScript::LookAt(const glm::vec3& point)
{
    const float degrees = Yaw(point - Object().Position());
    // This turn is for show: neither _modelRotation nor the saved state learns of it.
    RenderQuadsContainer->SetRotation(glm::angleAxis(glm::radians(degrees), glm::vec3(0, 1, 0)));
}

void BaseItemRendererScript::ResetRenderQuadsPosition(bool resetRotation)
{
    RenderQuadsContainer->SetPosition(Object().Position());
    if (resetRotation)
        SetModelRotation(0);
}

// ---- Effects

void BaseItemRendererScript::SpawnEffect(const SceneObject* effectTemplate)
{
    ClearEffect();
    if (!effectTemplate)
        return;
    spawnedEffect = &Instantiate(*effectTemplate, RenderQuadsContainer);
    // UpdateViewState only runs when called, so a new effect has to take the present state by
    // itself.
    spawnedEffect->SetActive(!_greyedOut);
}

void BaseItemRendererScript::SpawnTappableEffect(float seconds)
{
    SpawnTappableEffect();
    if (spawnedEffect)
        Run(ClearEffectLater(spawnedEffect, seconds));
}

Routine BaseItemRendererScript::ClearEffectLater(Ref<SceneObject> effect, float seconds)
{
    co_await Seconds(seconds);
    // Another effect may have replaced this one during the wait, and must not be cleared in its
    // stead.
    if (effect && effect == spawnedEffect)
        ClearEffect();
}

void BaseItemRendererScript::ClearEffect()
{
    Destroy(spawnedEffect);
    spawnedEffect = nullptr;
    if (Find<Harvestable>())
        ChangeOutlineColor({0, 0, 0, 0});
}
