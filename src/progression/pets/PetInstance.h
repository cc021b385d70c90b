#pragma once

#include "engine/audio/AudioSource.h"
#include "items/model/BaseItemTappableUI.h"
#include "ui/binding/ObservableComponent.h"

#include <memory>

class Animator;
class PetArea;
class PetViewModel;
class Picture;
class WandererAction;
class WandererBrain;

/// A pet as it strolls about a level. Until it is told which pet it is, it is only a model and does nothing.
class PetInstance : public ObservableComponent, public BaseItemTappableUI
{
public:
    static constexpr const char* kLocalizationKey_Label_Text = "Free up more space to collect gift!";

    float moveSpeed = 1;
    float rotateSpeed = 180;
    float acceptance = 0.3f;
    std::vector<Ref<SceneObject>> models; // its looks; the tables say which level has which
    Ref<SceneObject> levelUpEffectPrefab;
    AudioClip petTapNoise, petHappyNoise;

    Ref<PetArea> Area;

    void SetPetInstanceID(std::int64_t instanceID);
    std::shared_ptr<PetViewModel> ViewModel() const { return _viewModel; }
    /// None before it has started.
    WandererBrain* Brain() const { return _brain.get(); }

    /// The level says so: ask it to select a pet.
    void SetSelected(bool selected);
    void DidTapItemUi() override;

    PetInstance();
    ~PetInstance() override;

    DESCRIBE(PetInstance, (ObservableComponent),
             (moveSpeed, rotateSpeed, acceptance, models, levelUpEffectPrefab, petTapNoise, petHappyNoise, ViewModel))

private:
    void OnCreated() override { ShowModel(0); }
    void OnStart() override;
    void OnFrame() override;

    void ShowModel(int index);
    void StartWandering();
    WandererAction* SelectAction() const;
    void UpdateVFX();

    void PetChanged(IObservable&, const PropertyChangedEventArgs& change);
    void GiftChanged();
    void LevelChanged();
    void Deselect() const;

    std::shared_ptr<PetViewModel> _viewModel;
    std::unique_ptr<WandererBrain> _brain;
    Ref<Animator> _animator;
    Ref<Picture> _picture;
    Ref<SceneObject> _tappableFX;
    int _petLevelIndex = 0;
    bool _hasQueuedLevelUpEffect = false; // until no window hides it
};
