#pragma once

#include "frame/IManager.h"
#include "frame/save/PersistedObjectBase.h"

/// A manager whose state is saved for the whole game. Start-up loads it after Initialize.
template<class T>
class PersistedManager : public PersistedObjectBase<T>, public IManager
{
public:
    void Initialize() override {}
    std::string ID() const override { return PersistedID::OfClass(*this); }
    PersistedObjectRegistrationMode RegistrationMode() const override
    {
        return PersistedObjectRegistrationMode::Global;
    }

protected:
    void OnCreated() override {}
};
