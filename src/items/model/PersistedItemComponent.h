#pragma once

#include "frame/save/PersistedState.h"
#include "items/model/ItemComponent.h"

/// Something that an item can do and that remembers. The item keeps the state in its own record.
///
///     class Harvestable : public PersistedItemComponent<HarvestableState>
///         DESCRIBE(Harvestable, (ItemComponent), (harvests))
template<class T>
class PersistedItemComponent : public ItemComponent, public PersistedState<T>
{
public:
    std::string ID() const override { return PersistedID::OfClass(*this); }
    PersistedObjectRegistrationMode RegistrationMode() const override
    {
        return PersistedObjectRegistrationMode::Manual;
    }

    using PersistedState<T>::LoadState;
    void LoadState() override {}
};
