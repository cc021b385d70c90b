#pragma once

#include "frame/save/PersistedObjectBase.h"

class ObjectUniqueName;
class UIDisabledOverlay;

struct PersistedHideableState : StateRecord
{
    bool hidden = false;

    DESCRIBE(PersistedHideableState, (StateRecord), (hidden))
};

/// Something that the game shows only from a certain moment on, and remembers it for all levels.
class PersistedHideable : public PersistedObjectBase<PersistedHideableState>
{
public:
    Ref<SceneObject> objectToHide;
    Ref<UIDisabledOverlay> overlayToHide; // authored empty: the one on the same object
    bool activeByDefault = false;

    bool IsHidden() const { return InternalState->hidden; }
    void SetHidden(bool hidden);
    void Hide() { SetHidden(true); }
    void Unhide() { SetHidden(false); }
    void Show() { SetHidden(false); }

    std::string ID() const override;
    PersistedObjectRegistrationMode RegistrationMode() const override
    {
        return PersistedObjectRegistrationMode::Global;
    }
    using PersistedObjectBase::LoadState;
    void LoadState(const std::shared_ptr<StateRecord>& loadedState) override;
    void LoadDefaultState() override;

    DESCRIBE(PersistedHideable, (ObservableComponent),
             (objectToHide, overlayToHide, activeByDefault, SetHidden, Hide, Unhide, Show))

private:
    void OnAuthored() override;
    void OnCreated() override;

    Ref<ObjectUniqueName> _uniqueName;
};
