#pragma once

#include "frame/save/PersistedState.h"
#include "ui/binding/ObservableComponent.h"

/// A component whose state lives in the local save. It registers when it is created.
/// A class on one of these bases names its nearest base without a parameter in DESCRIBE:
///
///     class PersistedHideable : public PersistedObjectBase<PersistedHideableState>
///         DESCRIBE(PersistedHideable, (ObservableComponent), (objectToHide))
template<class T>
class PersistedObjectBase : public ObservableComponent, public PersistedState<T>
{
public:
    using PersistedState<T>::LoadState;
    void LoadState() override { RegisterWithSave(*this); }

protected:
    void OnCreated() override { LoadState(); }
};
