#pragma once

#include "frame/save/PersistedObjectBase.h"

/// Saved with the level in which it stands, under its place in the scene.
template<class T>
class PersistedComponent : public PersistedObjectBase<T>
{
public:
    std::string ID() const override { return _id; }
    PersistedObjectRegistrationMode RegistrationMode() const override { return PersistedObjectRegistrationMode::Level; }

protected:
    void OnCreated() override
    {
        _id = PersistedID::OfPlace(*this);
        PersistedObjectBase<T>::OnCreated();
    }

private:
    std::string _id;
};
