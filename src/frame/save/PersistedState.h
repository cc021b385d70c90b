#pragma once

#include "engine/core/Log.h"
#include "frame/save/IPersistedObject.h"
#include "frame/save/SerializedDataUtil.h"

class Component;

/// The typed record that a persisted object carries; what its bases have in common.
template<class T>
class PersistedState : public IPersistedObject
{
public:
    using StateType = T;

    std::shared_ptr<StateRecord> State() const override { return InternalState; }

    using IPersistedObject::LoadState;
    void LoadState(const std::shared_ptr<StateRecord>& loadedState) override
    {
        InternalState =
            loadedState ? std::dynamic_pointer_cast<T>(SerializedDataUtil::DeepClone(loadedState)) : nullptr;
        if (InternalState || !loadedState)
            return;
        Log::Error("The stored state of {} is of another type. It starts anew.", ID());
        LoadDefaultState();
    }
    void LoadDefaultState() override { InternalState = std::make_shared<T>(); }

    /// Whoever changes the state says so afterwards; the save, or the owning item, then stores it.
    virtual void NotifyStateChanged() { StateChanged.Raise(*this); }

protected:
    std::shared_ptr<T> InternalState;
};

/// Keys of states in the save.
class PersistedID
{
public:
    /// The class with its namespace.
    static std::string OfClass(const Component& component);
    /// Where it stands in the scene, and its class: "Level/Bubble/_ItemOverflowBubble".
    static std::string OfPlace(const Component& component);
};

/// Hands the object its state from the local save; nothing while there is none.
void RegisterWithSave(IPersistedObject& object);
