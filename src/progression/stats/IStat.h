#pragma once

#include "engine/core/Event.h"

/// A number that designers tune and upgrades may change.
namespace Stats
{
class IStat
{
public:
    virtual ~IStat() = default;

    virtual float Value() const = 0;
    /// The nearest whole number; a half goes to the even neighbour.
    virtual int IntValue() const = 0;

    /// Listens for changes until the owner is gone. A constant has none to tell.
    ///     maxStored.AddValueChanged(this, &PantryWindow::Refresh);
    template<class Owner, class Method>
    void AddValueChanged(Owner* owner, Method method)
    {
        if (Event<>* changed = ValueChanged())
            changed->Add(owner, method);
    }
    template<class Owner, class Method>
    void RemoveValueChanged(Owner* owner, Method method)
    {
        if (Event<>* changed = ValueChanged())
            changed->Remove(owner, method);
    }

private:
    virtual Event<>* ValueChanged() = 0;
};
}
