/*
 * Lets one person stroll about an area, take taps and leave. Initialize hands over the area and
 * the id, OnStart builds the brain and the hit area, and then the brain asks for actions and
 * destinations by itself. A claimed tip comes back as a property change of the view model, which
 * sends the person to the way out, and arriving there removes the instance. The ad customer has no
 * view model and is removed by the callback of its popup.
 */
#include "kitchen/customers/idle/IdleCustomerInstance.h"

#include "engine/core/Types.h"
#include "engine/scene/SceneObject.h"
#include "engine/view/Animator.h"
#include "engine/view/Collider.h"
#include "kitchen/customers/idle/IdleCustomerArea.h"
#include "kitchen/customers/idle/IdleCustomerManager.h"
#include "kitchen/customers/idle/IdleCustomerViewModel.h"
#include "progression/wandering/WandererAction.h"
#include "store/StoreWindows.h"
#include "ui/binding/StringExtensions.h"
#include "ui/menus/UIManager.h"

REGISTER_TYPE(IdleCustomers::IdleCustomerInstance)

namespace IdleCustomers
{
void IdleCustomerInstance::Initialize(IdleCustomerArea& area, std::int64_t instanceID)
{
    Area = &area;
    _customerInstanceID = instanceID;
}

IdleCustomerViewModel* IdleCustomerInstance::ViewModel() const
{
    return AppInterface::IdleCustomerManager->GetCustomerViewModel(_customerInstanceID);
}

void IdleCustomerInstance::OnStart()
{
    const IdleCustomerManager& manager = *AppInterface::IdleCustomerManager;
    Brain.emplace(
        FindBelow<Animator>(), Object(), [] { return AppInterface::IdleCustomerManager->GenerateAction(); },
        [this] { return Area->GetRandomDestination(); });
    Brain->MoveSpeed = manager.moveSpeed;
    Brain->RotateSpeed = manager.rotateSpeed;
    Brain->Acceptance = manager.acceptance;
    Brain->ReachedDestination.Add(this, &IdleCustomerInstance::ReachedDestination);
    Brain->SetCurrentAction(Stroll()); // nobody rests in the entrance

    SceneObject& overHead = SceneObject::Create("Props", &Object());
    overHead.SetLocalPosition({0, 1.2f, 0});
    overHead.SetLocalScale(0.6f);
    Brain->PrefabSpawnRoot = &overHead;

    Object().layer = "NotificationCollider";
    _hitArea = &Object().Add<Collider>();
    _hitArea->center = {0, 0.9f, 0.2f};
    _hitArea->size = {0.9f, 1.8f, 0.9f};

    if (IdleCustomerViewModel* viewModel = ViewModel())
        viewModel->AddPropertyChanged(this, &IdleCustomerInstance::ViewModelChanged);
    // Called once by hand, as a tip may have been ready before anybody listened. It uses the brain
    // and the hit area, so it has to come last.
    ViewModelChanged();
}

glm::vec3 IdleCustomerInstance::Place() const
{
    // Before OnStart there is no brain yet, and the object's own position counts.
    return Brain && !Brain->HasReachedDestination ? Brain->Destination() : Object().Position();
}

void IdleCustomerInstance::OnLateFrame()
{
    // The effect hangs below the person and would turn along, so its rotation is set back after
    // the brain has moved.
    if (_tappableFX)
        _tappableFX->SetRotation({1, 0, 0, 0});
}

void IdleCustomerInstance::ViewModelChanged()
{
    UpdateVFX();
    // SetClaimed raises two changes, so this runs twice for one claim. The lock set by WalkOut
    // keeps the second from starting it again.
    if (!IsAdCustomer() && ViewModel()->Claimed() && !Brain->ActionIsLocked)
        WalkOut();
}

void IdleCustomerInstance::UpdateVFX()
{
    const IdleCustomerManager& manager = *AppInterface::IdleCustomerManager;
    // The ad customer is asked about first, because there is no view model behind it.
    const bool wantsTap = IsAdCustomer() || ViewModel()->HasDropsAvailable();
    const SceneObject* effect = IsAdCustomer() ? manager.tappableAdEffectTemplate : manager.tappableEffectTemplate;
    _hitArea->SetEnabled(wantsTap); // the others don't stand in the way of a tap on what is behind them
    // The field is emptied along with the effect. While a tip waits, the change may be raised
    // again, and the test of _tappableFX below keeps effects from piling up.
    if (!wantsTap)
        Destroy(std::exchange(_tappableFX, nullptr).Get());
    else if (effect && !_tappableFX)
        _tappableFX = &Instantiate(*effect, &Object());
}

void IdleCustomerInstance::DidTapItemUi()
{
    if (IsAdCustomer())
    {
        ShowAdRewardSelectionPopup(
            [self = Ref(this)]
            {
                if (self)
                    self->Area->DestroyCustomerInstance(*self);
            });
        return;
    }
    if (ViewModel()->HasDropsAvailable() &&
        !AppInterface::IdleCustomerManager->ClaimCustomerReward(_customerInstanceID, Object().Position()))
        AppInterface::UIManager->SpawnFadingAlertLabel(
            StringExtensions::GetLocalizedString("Free up more space to claim!"));
}

WandererAction* IdleCustomerInstance::Stroll()
{
    const auto& actions = AppInterface::IdleCustomerManager->randomActions;
    const auto walk = std::find_if(actions.begin(), actions.end(), [](const auto& action) { return action->wander; });
    return walk == actions.end() ? nullptr : walk->Get();
}

void IdleCustomerInstance::WalkOut()
{
    WandererAction* const walk = Stroll();
    // Without any wandering action nobody could walk to the exit, so the person disappears on the
    // spot.
    if (!walk)
        return Area->DestroyCustomerInstance(*this);
    Brain->LockAction(walk);
    Brain->SetDestination(Area->customerStartPos);
}

void IdleCustomerInstance::ReachedDestination()
{
    // Every stroll ends here too. Only the arrival of somebody whose tip is claimed is a
    // departure.
    if (!IsAdCustomer() && ViewModel()->Claimed())
        Area->DestroyCustomerInstance(*this);
}
}
