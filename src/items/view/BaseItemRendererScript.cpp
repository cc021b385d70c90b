#include "items/view/BaseItemRendererScript.h"

#include "engine/core/Clock.h"
#include "engine/core/Types.h"
#include "engine/scene/SceneObject.h"
#include "engine/view/Animator.h"
#include "engine/view/Collider.h"
#include "engine/view/Easing.h"
#include "engine/view/Picture.h"
#include "frame/AppInterface.h"
#include "hud/overlays/UIScript.h"
#include "items/info/InteractionCostUI.h"
#include "items/kinds/Harvestable.h"
#include "items/model/BaseItemScript.h"
#include "items/rewards/DooberManager.h"
#include "items/storage/StoredItemManager.h"
#include "world/GameLevel.h"
#include "world/GroundManager.h"

REGISTER_TYPE(ItemRendererState)
REGISTER_TYPE(BaseItemRendererScript)

namespace
{
constexpr float bounceIn = 0.15f, bounceOut = 0.25f, bounceScale = 0.6f;
constexpr float liftedHeight = 0.3f;
constexpr int liftedOrder = 100;
constexpr float landingTime = 0.3f, landingStretch = 0.75f;
constexpr float hopHeight = 0.3f; // of a glide, as a part of its length

float Yaw(const glm::vec3& direction)
{
    return glm::degrees(std::atan2(direction.x, direction.z));
}
}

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
    localBounds = {};
    for (Picture* picture : RenderQuadsContainer->FindAllBelow<Picture>())
    {
        _pictures.emplace_back(picture);
        _initialTints.push_back(picture->tint);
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
    Picture& billboard = SceneObject::Create("Billboard", RenderQuadsContainer).Add<Picture>();
    billboard.sprite = iconSprite;
    billboard.size = localBounds.max.y - localBounds.min.y;
    billboard.tint = billboardMaterial;
    billboard.shadow = 0;
    _pictures = {&billboard};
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
    if (_visible && !ground->nodeBounds.Contains(cell))
        return;

    const bool isDragged = item.IsBeingDragged();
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

void BaseItemRendererScript::SetLifted(bool lifted)
{
    if (_isLifted == lifted)
        return;
    _isLifted = lifted;
    for (Picture* picture : _pictures)
        if (picture)
            picture->order += lifted ? liftedOrder : -liftedOrder;
    if (lifted)
        Run(Float());
}

Routine BaseItemRendererScript::Float()
{
    constexpr float swing = 5, maxTilt = 20, stretching = 0.012f, maxStretch = 0.15f, ease = 14;
    float lift = 0, tilt = 0, stretch = 1;
    for (glm::vec3 before = Object().Position(); _isLifted; before = Object().Position())
    {
        co_await NextFrame();
        const float step = std::min(1.f, ease * Clock::frameTime);
        const glm::vec3 speed = (Object().Position() - before) / std::max(Clock::frameTime, 0.001f);
        lift += (liftedHeight - lift) * step;
        tilt += (std::clamp(speed.x * swing, -maxTilt, maxTilt) - tilt) * step;
        stretch += (1 + std::min(glm::length(speed) * stretching, maxStretch) - stretch) * step;
        Pose(lift, tilt, stretch);
    }
    co_await Land(lift);
}

Routine BaseItemRendererScript::Land(float lift)
{
    for (float time = 0; time < landingTime && !_isLifted; time += Clock::frameTime)
    {
        const float part = time / landingTime;
        Pose(lift * std::max(0.f, 1 - part * 4), 0, glm::mix(landingStretch, 1.f, Ease(Easing::OutBack, part)));
        co_await NextFrame();
    }
    if (!_isLifted)
        Pose(0);
}

void BaseItemRendererScript::Pose(float lift, float tilt, float stretch)
{
    for (Picture* picture : _pictures)
        if (picture)
        {
            picture->lift = lift;
            picture->tilt = tilt;
            picture->squash = {1 / stretch, stretch};
        }
}

void BaseItemRendererScript::ChangeOutlineColor(const Color& color)
{
    for (Picture* picture : _pictures)
        if (picture)
            picture->outline = color;
}

// ---- Rotation

void BaseItemRendererScript::LoadState(const std::shared_ptr<StateRecord>& record)
{
    PersistedItemComponent::LoadState(record);
    ApplyRotation(InternalState->modelRotation);
}

void BaseItemRendererScript::LoadDefaultState()
{
    PersistedItemComponent::LoadDefaultState();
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

// ---- Size

void BaseItemRendererScript::SetScaleFactor(float factor)
{
    if (_scaleFactor == factor)
        return;
    _scaleFactor = factor;
    if (!_scaleAnimation.IsRunning())
        ShowScale(1);
}

void BaseItemRendererScript::ShowScale(float scale)
{
    _animatedScale = scale;
    RenderQuadsContainer->SetLocalScale(_scaleFactor * scale * _popScale);
}

void BaseItemRendererScript::AnimateBounce()
{
    if (!_scaleAnimation.IsRunning())
        _scaleAnimation = Run(Bounce());
}

Routine BaseItemRendererScript::Bounce()
{
    for (float time = 0; time < bounceIn; time += Clock::fixedStep)
    {
        ShowScale(glm::mix(1.f, bounceScale, Ease(Easing::InCubic, time / bounceIn)));
        co_await NextFixedStep();
    }
    for (float time = 0; time < bounceOut; time += Clock::fixedStep)
    {
        ShowScale(glm::mix(bounceScale, 1.f, Ease(Easing::OutBack, time / bounceOut)));
        co_await NextFixedStep();
    }
    ShowScale(1);
}

Routine BaseItemRendererScript::Pop(float delay)
{
    constexpr float popTime = 0.45f;
    static const Curve size{{0, 0.4f}, {0.3f, 1.3f}, {0.7f, 0.95f}, {1, 1}};
    const auto show = [this](float scale)
    {
        _popScale = scale;
        ShowScale(_animatedScale);
    };
    show(0);
    co_await Seconds(delay);
    for (float time = 0; time < popTime; time += Clock::frameTime)
    {
        show(size.At(double(time / popTime)));
        co_await NextFrame();
    }
    show(1);
}

void BaseItemRendererScript::StartPulsing(float time)
{
    StartNudging(AppInterface::StoredItemManager->storableScaleCurve, time);
}

void BaseItemRendererScript::StartNudging(const Curve& curve, float time)
{
    _scaleAnimation.Stop();
    _scaleAnimation = Run(ScaleByCurve(curve, time));
}

Routine BaseItemRendererScript::ScaleByCurve(Curve curve, float time)
{
    for (const double start = Clock::time; time < 0 || Clock::time - start < double(time);)
    {
        const float scale = curve.At(Clock::time);
        ShowScale(scale);
        if (InteractionCostUI* cost = CostUI())
            cost->ScaleFactor = scale;
        co_await NextFrame();
    }
}

void BaseItemRendererScript::StopScaleAnimation()
{
    _scaleAnimation.Stop();
    ShowScale(1);
    if (InteractionCostUI* cost = CostUI())
        cost->ScaleFactor = 1;
}

InteractionCostUI* BaseItemRendererScript::CostUI() const
{
    const UIScript* ui = BaseItem()->UI();
    return ui ? ui->CostUIInstance() : nullptr;
}

// ---- Away from the item

/// Shows the model walking for as long as it lives.
class BaseItemRendererScript::Walking
{
public:
    explicit Walking(BaseItemRendererScript& renderer) : _renderer(renderer)
    {
        ++_renderer._movesRunning;
        Show(true);
    }
    ~Walking()
    {
        --_renderer._movesRunning;
        Show(false);
    }
    Walking(const Walking&) = delete;

private:
    void Show(bool isWalking) const
    {
        if (_renderer.animator && !_renderer.walkAnimationName.empty())
            _renderer.animator->SetFlag(_renderer.walkAnimationName, isWalking);
    }

    BaseItemRendererScript& _renderer;
};

void BaseItemRendererScript::LerpViewFromPointOverTime(const glm::vec3& from, float time, bool faceDirection,
                                                       float delay, bool visibility)
{
    Run(Glide(from, Object().Position(), time, true, faceDirection, delay, visibility));
}

void BaseItemRendererScript::LerpViewToPointOverTime(const glm::vec3& to, float time, bool revertPosition,
                                                     bool faceDirection, float delay, bool visibility)
{
    Run(Glide(Object().Position(), to, time, revertPosition, faceDirection, delay, visibility));
}

void BaseItemRendererScript::LerpViewBetweenPointsOverTime(const glm::vec3& from, const glm::vec3& to, float time,
                                                           bool revertAfter, bool faceDirection, float delay,
                                                           bool visibility)
{
    Run(Glide(from, to, time, revertAfter, faceDirection, delay, visibility));
}

void BaseItemRendererScript::LerpViewAlongPathOverTime(std::vector<glm::ivec2> path, float time, bool revertPosition,
                                                       bool faceDirection, float delay, bool visibility)
{
    if (path.size() >= 2)
        Run(Walk(std::move(path), time, revertPosition, faceDirection, delay, visibility));
}

Routine BaseItemRendererScript::Appear(float delay, bool visibility)
{
    if (visibility)
        SetVisible(false);
    if (delay > 0)
        co_await Seconds(delay);
    if (visibility)
        SetVisible(true);
}

Routine BaseItemRendererScript::Glide(glm::vec3 from, glm::vec3 to, float time, bool revertAfter, bool faceDirection,
                                      float delay, bool visibility)
{
    co_await Appear(delay, visibility);
    std::optional<Walking> walking(std::in_place, *this);
    if (faceDirection)
        SetModelRotation(Yaw(to - from));
    const float hop = faceDirection ? 0 : hopHeight * glm::distance(from, to);
    if (from == to)
        time = 0;
    for (float passed = 0; passed < time; passed += Clock::fixedStep)
    {
        const float part = passed / time;
        RenderQuadsContainer->SetPosition(glm::mix(from, to, part));
        Pose(hop * 4 * part * (1 - part));
        co_await NextFixedStep();
    }
    if (revertAfter)
        ResetRenderQuadsPosition(faceDirection);
    walking.reset();
    if (!faceDirection)
        co_await Land(0);
}

Routine BaseItemRendererScript::Walk(std::vector<glm::ivec2> path, float time, bool revertPosition, bool faceDirection,
                                     float delay, bool visibility)
{
    co_await Appear(delay, visibility);
    const Walking walking(*this);
    const float stepTime = time / float(path.size() - 1);
    for (std::size_t i = 1; i < path.size(); ++i)
    {
        const glm::vec3 start = GridUtil::ToCenter(path[i - 1]), end = GridUtil::ToCenter(path[i]);
        if (faceDirection)
            SetModelRotation(Yaw(end - start));
        for (float passed = 0; passed < stepTime; passed += Clock::frameTime)
        {
            RenderQuadsContainer->SetPosition(glm::mix(start, end, passed / stepTime));
            co_await NextFrame();
        }
        RenderQuadsContainer->SetPosition(end);
    }
    if (revertPosition)
        ResetRenderQuadsPosition(true);
}

void BaseItemRendererScript::FlyIn(const glm::vec3& from, float delay, bool fromUI, float tappableEffectSeconds)
{
    SetVisible(false);
    const auto show = [view = Ref(this), tappableEffectSeconds]
    {
        if (!view)
            return;
        view->SetVisible(true);
        if (tappableEffectSeconds > 0)
            view->SpawnTappableEffect(tappableEffectSeconds);
    };
    AppInterface::DooberManager->SpawnDoober(from, &Object(), delay, DooberManager::ItemDooberSize, show,
                                             BaseItem()->Icon(), fromUI, false);
}

void BaseItemRendererScript::TugViewTowardsItem(const BaseItemScript& target)
{
    const glm::vec3 home = Object().Position(), now = RenderQuadsContainer->Position();
    const glm::vec3 way = target.GetPosition() - home;
    const glm::vec3 aim = glm::length(way) > 0 ? home + TugDistance * glm::normalize(way) : home;
    const float distance = glm::distance(now, aim), step = TugSpeed * Clock::frameTime;
    RenderQuadsContainer->SetPosition(distance <= step ? aim : now + (aim - now) * (step / distance));
}
