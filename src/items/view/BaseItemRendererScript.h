#pragma once

#include "engine/core/Color.h"
#include "engine/core/Sprite.h"
#include "engine/view/Curve.h"
#include "items/model/PersistedItemComponent.h"

#include <glm/vec2.hpp>
#include <glm/vec3.hpp>

class Animator;
class Collider;
class InteractionCostUI;
class Picture;

class ItemRendererState : public StateRecord
{
public:
    float modelRotation = 0;

    DESCRIBE(ItemRendererState, (StateRecord), (modelRotation))
};

/// How an item looks. Its model is a child that can leave the item for a while: to glide in from a merge, to walk
/// along a path, to lean towards what is dragged past.
class BaseItemRendererScript : public PersistedItemComponent<ItemRendererState>
{
public:
    Ref<SceneObject> RenderQuadsContainer; // the model
    Ref<SceneObject> tappableEffectTemplate;
    Ref<SceneObject> idleVFXObject; // shown while the item is neither hidden nor greyed out
    Sprite iconSprite;              // also shown by pictures of the model that have no sprite of their own
    bool hasBlobShadow = true;
    float blobShadowSize = 1;
    std::string walkAnimationName;
    bool visibleInClouds = false;
    float TugDistance = 0.25f, TugSpeed = 2.5f; // how a merge partner leans
    bool greyedOutMaterial = true;              // in the shade it loses its colours; else it takes the tint below
    Color greyedOutColor{0.5f, 0.5f, 0.5f, 1};
    Color damageFlashColor{1, 0, 0, 1};
    Color billboardMaterial; // the tint of the icon that can stand in for the model

    /// The box around its pictures, from the item's position, and the radius of that box.
    struct Bounds
    {
        glm::vec3 min{0}, max{0};
    };
    Bounds localBounds;
    float radius = 0;

    /// A model without an item, at the root of the scene.
    SceneObject& CopyModel() const;
    /// What has been added to the model moves with it from now on.
    void TakePictures();

    bool Visible() const { return _visible; }
    void SetVisible(bool visible);
    /// Shows, hides or greys the model as its cell wants it.
    void UpdateViewState();
    bool GreyedOut() const { return _greyedOut; }
    void SetGreyedOut(bool greyedOut);
    float ScaleFactor() const { return _scaleFactor; }
    void SetScaleFactor(float factor);
    float ModelRotation() const { return _modelRotation; }
    void SetModelRotation(float degrees);
    void LookAt(const glm::vec3& point);
    /// Brings the model back to its item.
    void ResetRenderQuadsPosition(bool resetRotation);
    void ChangeOutlineColor(const Color& color);
    void DamageFlash() { Run(Flash()); }
    /// Shows nothing but the icon from now on.
    void ReplaceModelsWithBillboard();
    /// In a hand it floats above the others and swings behind the finger; let go, it lands.
    void SetLifted(bool lifted);
    bool IsMovingView() const { return _movesRunning > 0; }

    // One effect at a time is attached to the model.
    void SpawnEffect(const SceneObject* effectTemplate);
    void SpawnTappableEffect() { SpawnEffect(tappableEffectTemplate); }
    /// The same, gone after some seconds unless another has taken its place.
    void SpawnTappableEffect(float seconds);
    void ClearEffect();
    SceneObject* GetSpawnedEffect() const { return spawnedEffect; }

    // One animation of its size runs at a time. Below zero it runs until it is stopped.
    void AnimateBounce();
    void StartPulsing(float time = -1);
    void StartNudging(const Curve& curve, float time = -1);
    void StopScaleAnimation();
    /// On top of those: it is nothing until the delay is over, then it shoots up beyond its size and settles.
    void PopUp(float delay) { Run(Pop(delay)); }

    /// With `visibility` the model is hidden until the delay is over.
    void LerpViewFromPointOverTime(const glm::vec3& from, float time, bool faceDirection = false, float delay = 0,
                                   bool visibility = false);
    void LerpViewToPointOverTime(const glm::vec3& to, float time, bool revertPosition, bool faceDirection = false,
                                 float delay = 0, bool visibility = false);
    void LerpViewBetweenPointsOverTime(const glm::vec3& from, const glm::vec3& to, float time, bool revertAfter,
                                       bool faceDirection = false, float delay = 0, bool visibility = false);
    void LerpViewAlongPathOverTime(std::vector<glm::ivec2> path, float time, bool revertPosition,
                                   bool faceDirection = true, float delay = 0, bool visibility = false);
    /// Hides the item until its icon has flown here from a point of the world or, `fromUI`, of the screen.
    void FlyIn(const glm::vec3& from, float delay = 0, bool fromUI = false, float tappableEffectSeconds = 0);
    /// One frame of a merge partner's lean.
    void TugViewTowardsItem(const BaseItemScript& target);

    using PersistedItemComponent::LoadState;
    void LoadState(const std::shared_ptr<StateRecord>& record) override;
    void LoadDefaultState() override;

    DESCRIBE(BaseItemRendererScript, (ItemComponent),
             (RenderQuadsContainer, tappableEffectTemplate, idleVFXObject, iconSprite, hasBlobShadow, blobShadowSize,
              walkAnimationName, visibleInClouds, TugDistance, TugSpeed, greyedOutMaterial, greyedOutColor,
              damageFlashColor, billboardMaterial, ModelRotation, SetModelRotation, DamageFlash,
              ReplaceModelsWithBillboard))

private:
    void OnCreated() override;

    class Walking;

    void FinishModel(const SceneObject& model) const;

    static float Yaw(const glm::vec3& direction);
    void ApplyRotation(float degrees);
    void Tint(const Color& color);
    Routine Flash();
    void ShowScale(float scale);
    InteractionCostUI* CostUI() const;
    /// How the pictures stand: above the ground, tilted, stretched.
    void Pose(float lift, float tilt = 0, float stretch = 1);
    Routine Float();
    Routine Land(float lift);
    Routine Bounce();
    Routine Pop(float delay);
    Routine ScaleByCurve(Curve curve, float time);
    Routine ClearEffectLater(Ref<SceneObject> effect, float seconds);
    Routine Appear(glm::vec3 start, float delay, bool visibility);
    Routine Glide(glm::vec3 from, glm::vec3 to, float time, bool revertAfter, bool faceDirection, float delay,
                  bool visibility);
    Routine Walk(std::vector<glm::ivec2> path, float time, bool revertPosition, bool faceDirection, float delay,
                 bool visibility);

    std::vector<Ref<Picture>> _pictures;
    std::vector<Color> _initialTints; // beside them
    Ref<Animator> animator;
    Ref<Collider> _collider;
    Ref<SceneObject> spawnedEffect;
    RoutineHandle _scaleAnimation;
    float _scaleFactor = 1;
    float _animatedScale = 1, _popScale = 1;
    float _modelRotation = 0;
    int _movesRunning = 0;
    bool _visible = true;
    bool _greyedOut = false;
    bool _isLifted = false;
};
