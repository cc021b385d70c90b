#pragma once

#include "items/model/PersistedItemComponent.h"

/// The same for components that also stand on objects that are no items; the level saves those.
template<class T>
class PersistedMaybeItemComponent : public PersistedItemComponent<T>
{
public:
    std::string ID() const override { return this->BaseItem() ? PersistedID::OfClass(*this) : _id; }
    PersistedObjectRegistrationMode RegistrationMode() const override
    {
        return this->BaseItem() ? PersistedObjectRegistrationMode::Manual : PersistedObjectRegistrationMode::Level;
    }

protected:
    void OnCreated() override
    {
        _id = PersistedID::OfPlace(*this);
        if (!this->BaseItem())
            RegisterWithSave(*this);
    }

private:
    std::string _id;
};
