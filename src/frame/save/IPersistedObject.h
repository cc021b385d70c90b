#pragma once

#include "engine/core/Event.h"
#include "engine/core/StateRecord.h"

enum class PersistedObjectRegistrationMode
{
    Manual, // its owner stores the state
    Global, // the save as a whole
    Level   // the record of the level in which it stands
};

/// An object whose state lives in the local save.
class IPersistedObject
{
public:
    virtual ~IPersistedObject() = default;

    Event<IPersistedObject&> StateChanged;

    /// The live record, shared with whoever stores it.
    virtual std::shared_ptr<StateRecord> State() const = 0;
    virtual std::string ID() const = 0;
    virtual PersistedObjectRegistrationMode RegistrationMode() const = 0;
    /// Registers or loads, as the object decides.
    virtual void LoadState() = 0;
    /// Adopts a copy of a stored state.
    virtual void LoadState(const std::shared_ptr<StateRecord>& loadedState) = 0;
    virtual void LoadDefaultState() = 0;
};
