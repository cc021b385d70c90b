/*
 * Shows one pet in the level and links its view model with its wandering, its effects and the
 * player's taps. SetPetInstanceID comes before OnStart, which builds the model, the floater and
 * the brain from the view model; OnFrame then drives the brain. Later changes arrive in
 * PetChanged: food makes it rejoice, a gift locks the brain, and a higher level opens a window and
 * queues an effect. Being selected decides what a tap does and whether the pet walks.
 */
#include "progression/pets/PetInstance.h"

#include "engine/scene/DestroyLater.h"
#include "engine/view/Animator.h"
#include "engine/view/Picture.h"
#include "frame/AppInterface.h"
#include "hud/overlays/UIScript.h"
#include "items/model/BaseItemScript.h"
#include "items/view/BaseItemRendererScript.h"
#include "progression/ProgressionWindows.h"
#include "progression/pets/PetArea.h"
#include "progression/pets/PetFloaterUI.h"
#include "progression/pets/PetInfoExt.h"
#include "progression/pets/PetManager.h"
#include "progression/pets/PetViewModel.h"
#include "progression/wandering/WandererAction.h"
#include "progression/wandering/WandererBrain.h"
#include "ui/SoundManager.h"
#include "ui/binding/GenericView.h"
#include "ui/binding/LocalizationManager.h"
#include "ui/binding/StringExtensions.h"
#include "ui/menus/UIManager.h"
#include "ui/widgets/Show.h"
#include "world/CameraManager.h"
#include "world/GameLevel.h"

REGISTER_TYPE(PetInstance)

namespace
{
// How long the effect object lives under the pet before it is destroyed.
constexpr float levelUpEffectSeconds = 10;

void MakeNoise(const AudioClip& noise)
{
    if (AppInterface::SoundManager && noise)
        AppInterface::SoundManager->PlaySound(noise);
}
}

// Defined here, where WandererBrain is a complete type, as deleting the brain needs.
PetInstance::PetInstance() = default;
PetInstance::~PetInstance() = default;

void PetInstance::SetPetInstanceID(std::int64_t instanceID)
{
    // The old view model has to let go first, or the pet would react to the changes of both.
    if (_viewModel)
        _viewModel->RemovePropertyChanged(this, &PetInstance::PetChanged);
    _viewModel = AppInterface::PetManager->GetPetViewModel(instanceID);
    if (_viewModel)
        _viewModel->AddPropertyChanged(this, &PetInstance::PetChanged);
}

// ---- Its day

void PetInstance::OnStart()
{
    if (!_viewModel)
        return;
    // LevelChanged measures a rise against this level.
    _petLevelIndex = _viewModel->LevelIndex();
    _viewModel->SetIsSelected(false); // it may have been, in the level that was left
    ShowModel(_viewModel->LevelInfo(_petLevelIndex).ModelIndex());
    UpdateVFX();
    if (const PetFloaterUI* floater = AppInterface::PetManager->tapUIPrefab)
        Find<UIScript>()->ShowUI(*floater)->Find<GenericView>()->SetManualTarget(this);
    // The shown name can come from a text key, so a change of the texts changes it without any
    // change to the pet. Raising both names makes bound views read them again.
    LocalizationManager::TextsChanged.Add(this,
                                          [this] {
                                              _viewModel->RaisePropertiesChanged({"ShownName", "TypedName"});
                                          });
    StartWandering();
}

void PetInstance::OnFrame()
{
    if (_brain)
        _brain->Update();
    if (_picture)
        _picture->isFlipped = Object().Forward().x > 0; // it is drawn looking west
    // The effect waits until the level-up window and any other are closed, so that it plays in
    // view.
    if (!_hasQueuedLevelUpEffect || AppInterface::UIManager->AnyNonOverlayWindowOpen())
        return;
    _hasQueuedLevelUpEffect = false;
    if (_animator)
        _animator->Fire("Joy");
    if (levelUpEffectPrefab)
        Run(DestroyLater(&Instantiate(*levelUpEffectPrefab, &Object()), levelUpEffectSeconds));
}

void PetInstance::ShowModel(int index)
{
    // The model is switched before the search, so that the animator and picture found belong to
    // the one now shown.
    ShowOnly(models, index);
    const auto animators = Object().FindAllBelow<Animator>(false);
    _animator = animators.empty() ? nullptr : animators.front();
    _picture = _animator ? _animator->FindBelow<Picture>() : nullptr;
}

void PetInstance::StartWandering()
{
    // The brain calls back for each action and destination, so both follow the pet's present level
    // and position. A pet without an area gets its own position and stays there.
    _brain = std::make_unique<WandererBrain>(
        _animator, Object(), [this] { return SelectAction(); },
        [this] { return Area ? Area->GetRandomDestinationFrom(Object().Position()) : Object().Position(); });
    _brain->MoveSpeed = moveSpeed;
    _brain->RotateSpeed = rotateSpeed;
    _brain->Acceptance = acceptance;
}

WandererAction* PetInstance::SelectAction() const
{
    const auto name = PetInfoExt::SelectPetActionName(_viewModel->PetInfo(), _viewModel->LevelIndex());
    if (!name)
        return nullptr;
    // The tables know an action by name alone; the object to play is the one of that name in the
    // manager's list. Null means that the pet knows no action or that the list lacks it.
    for (const auto& action : AppInterface::PetManager->allPetActions)
        if (action && action->Name() == *name)
            return action;
    Log::Error("Cannot find pet action named: {}", *name);
    return nullptr;
}

void PetInstance::UpdateVFX()
{
    const SceneObject* effect = _viewModel->Item()->Renderer()->tappableEffectTemplate;
    // May be called at any time: without a gift the effect is removed and the pointer cleared,
    // with one it is made just once, and an existing one is left alone.
    if (!_viewModel->HasDropsAvailable())
        Destroy(std::exchange(_tappableFX, nullptr));
    else if (!_tappableFX && effect)
        _tappableFX = &Instantiate(*effect, &Object());
}

// ---- What happens to it

void PetInstance::PetChanged(IObservable&, const PropertyChangedEventArgs& change)
{
    // Until the brain exists changes are dropped; OnStart reads the level and the gift for itself.
    if (!_brain)
        return;
    if (change.MatchesProperty("Food") && _animator)
        _animator->Fire("Joy");
    if (change.MatchesProperty("HasDropsAvailable"))
        GiftChanged();
    if (change.MatchesProperty("LevelIndex"))
        LevelChanged();
}

void PetInstance::GiftChanged()
{
    UpdateVFX();
    if (!_viewModel->HasDropsAvailable())
        return _brain->UnlockAction();
    // A pet without a charge action still locks the brain, with null for the action.
    _brain->LockAction(_viewModel->PetInfo().HasChargeAction() ? AppInterface::PetManager->chargeAction.Get()
                                                               : nullptr);
    Deselect(); // or the next tap would feed it instead of taking the gift
}

void PetInstance::LevelChanged()
{
    // The level is stored even when it didn't rise. From 2 to 3 the celebration follows; from 3 to
    // 3 or down to 2 it ends here, and a later rise is measured from the new value.
    const int levelBefore = std::exchange(_petLevelIndex, _viewModel->LevelIndex());
    if (_petLevelIndex <= levelBefore)
        return;
    MakeNoise(petHappyNoise);
    // Comes before the level-up window is opened, which would otherwise be closed with the rest.
    AppInterface::UIManager->CloseAllNonOverlayWindows();
    if (CameraManager::instance)
        CameraManager::instance->MoveCameraToLocation(Object().Position(), 0.5f);
    ShowPetLevelUpWindow(ObjectRef(_viewModel));
    _hasQueuedLevelUpEffect = true;
    Deselect();
}

// ---- Taps

void PetInstance::DidTapItemUi()
{
    if (!_viewModel)
        return;
    MakeNoise(petTapNoise);
    // The first tap on a pet without a gift selects it, and the next opens the feeding window.
    // Selection is checked before the gift, which is why GiftChanged deselects.
    if (_viewModel->IsSelected())
    {
        ShowPetFeedingWindow(ObjectRef(_viewModel));
        return;
    }
    if (_viewModel->HasDropsAvailable())
    {
        // Collecting ends the tap. When it fails, the player sees a label and the pet is selected
        // as if there were no gift.
        if (AppInterface::PetManager->CollectPetDrops(_viewModel->InstanceID(), Object().Position()))
            return;
        AppInterface::UIManager->SpawnFadingAlertLabel(
            StringExtensions::GetLocalizedString(kLocalizationKey_Label_Text));
    }
    GameLevel::Current->SetSelectedPet(this);
}

void PetInstance::SetSelected(bool selected)
{
    // Either part may be missing, as the view model comes with the ID and the brain not before
    // OnStart.
    if (_viewModel)
        _viewModel->SetIsSelected(selected);
    if (_brain)
        _brain->MoveSpeed = selected ? 0 : moveSpeed; // its button would walk away from the pointer
}

void PetInstance::Deselect() const
{
    // Asked first, because clearing the level's selection without it could deselect another pet.
    if (_viewModel->IsSelected() && GameLevel::Current)
        GameLevel::Current->SetSelectedPet(nullptr);
}
