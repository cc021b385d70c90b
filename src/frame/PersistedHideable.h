#pragma once

#include "frame/PersistedObjectBase.h"

class ObjectUniqueName;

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
    // LATER(ui): overlayToHide, whose isDisabled follows; authored empty it is the one on the same object
    bool activeByDefault = false;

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

    DESCRIBE(PersistedHideable, (ObservableComponent), (objectToHide, activeByDefault, SetHidden, Hide, Unhide, Show))

private:
    void OnCreated() override;

    Ref<ObjectUniqueName> _uniqueName;
};
