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
    using StateType = T;

    /// Its place in the scene and its class: "Level/Clouds/Cloud07/_TapToClear".
    std::string ID() const override { return _id; }

    mutable bool IsStateDirty = true;

    /// A T as it is made while the manager knows of none.
    const T& InternalState() const
    {
        static const T none{};
        EnsureLatestState();
        return _state ? *_state : none;
    }

    void LoadState(std::shared_ptr<const T> state) const
    {
        _state = std::move(state);
        IsStateDirty = false;
    }
    void UpdateLatestState() const { LoadState(GetLatestState()); }

protected:
    void OnCreated() override { _id = Object().GetScenePath() + "_" + TypeInfo::Of(*this).shortName; }

    /// What the manager knows of this object; may be none.
    virtual std::shared_ptr<const T> GetLatestState() const = 0;
    /// Runs when the first look finds nothing, and may send the action that makes a state.
    virtual void InitializeState() const {}

private:
    void EnsureLatestState() const
    {
        if (IsStateDirty)
            UpdateLatestState();
        if (!std::exchange(_isFirstLoad, false) || _state)
            return;
        InitializeState();
        IsStateDirty = true;
    }

    std::string _id;
    mutable bool _isFirstLoad = true;
    mutable std::shared_ptr<const T> _state;
};
