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

    mutable bool IsStateDirty = true;

    /// A T as it is made while the manager knows of none.
    const T& InternalState() const
    {
        static const T none{};
        if (IsStateDirty)
        {
            _state = GetLatestState();
            IsStateDirty = !_state && std::exchange(_isFirstLook, false); // the manager may come later
        }
        return _state ? *_state : none;
    }

protected:
    void OnCreated() override { _id = Object().ScenePath() + "_" + TypeInfo::Of(*this).shortName; }

    /// What the manager knows of this object; may be none.
    virtual std::shared_ptr<const T> GetLatestState() const = 0;

private:
    std::string _id;
    mutable bool _isFirstLook = true;
    mutable std::shared_ptr<const T> _state;
};
