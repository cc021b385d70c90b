#pragma once

#include "backend/services/state/IQSPersistedObject.h"
#include "engine/core/Types.h"
#include "engine/scene/SceneObject.h"
#include "ui/binding/ObservableComponent.h"

/// A component with a part of a manager's model. It fetches its state when somebody asks for it, and again after
/// `IsStateDirty` was set, which belongs behind every action that changes it.
template<class T>
class QSPersistedObject : public ObservableComponent, public IQSPersistedObject
{
public:
    /// Its place in the scene and its class: "Level/Clouds/Cloud07/_TapToClear".
    std::string ID() const override { return _id; }

    bool IsStateDirty = true;

    /// A T as it is made while the manager knows of none.
    const T& InternalState() const
    {
        static const T none{};
        const_cast<QSPersistedObject*>(this)->EnsureLatestState();
        return _state ? *_state : none;
    }

    void LoadState(std::shared_ptr<const T> state)
    {
        _state = std::move(state);
        IsStateDirty = false;
    }
    void UpdateLatestState() { LoadState(GetLatestState()); }

protected:
    void OnCreated() override { _id = Object().ScenePath() + "_" + TypeInfo::Of(*this).shortName; }

    /// What the manager knows of this object; may be none.
    virtual std::shared_ptr<const T> GetLatestState() const = 0;
    /// Runs when the first look finds no state; may send the action that makes one.
    virtual void InitializeState() {}

private:
    void EnsureLatestState()
    {
        if (IsStateDirty)
            UpdateLatestState();
        if (!std::exchange(_isFirstLoad, false) || _state)
            return;
        InitializeState();
        IsStateDirty = true;
    }

    std::string _id;
    bool _isFirstLoad = true;
    std::shared_ptr<const T> _state;
};
