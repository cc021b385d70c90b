#pragma once

#include "engine/scene/Component.h"
#include "items/model/BaseItemTappableUI.h"
#include "progression/wandering/WandererBrain.h"

#include <optional>

class Collider;

namespace IdleCustomers
{
class IdleCustomerArea;
class IdleCustomerViewModel;

/// Somebody who strolls, tips when tapped at the right time, and then walks out.
class IdleCustomerInstance : public Component, public BaseItemTappableUI
{
public:
    static constexpr std::int64_t AdCustomerID = -1; // offers a video in place of a tip

    void Initialize(IdleCustomerArea& area, std::int64_t instanceID);
    std::int64_t CustomerInstanceID() const { return _customerInstanceID; }
    bool IsAdCustomer() const { return _customerInstanceID < 0; }
    /// Where this one stands or is going to.
    glm::vec3 Place() const;
    void DidTapItemUi() override;

    DESCRIBE(IdleCustomerInstance, (Component), ())

private:
    void OnStart() override;
    void OnFrame() override { Brain->Update(); }
    void OnLateFrame() override;
    IdleCustomerViewModel* ViewModel() const;
    void ViewModelChanged();
    void UpdateVFX();
    static WandererAction* Stroll();
    void WalkOut();
    void ReachedDestination();

    Ref<IdleCustomerArea> Area;
    std::int64_t _customerInstanceID = AdCustomerID;
    std::optional<WandererBrain> Brain;
    Ref<SceneObject> _tappableFX;
    Ref<Collider> _hitArea;
};
}
