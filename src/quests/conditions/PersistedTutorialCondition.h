#pragma once

#include "frame/save/PersistedState.h"
#include "quests/conditions/QSPersistedTutorialCondition.h"

/// A condition with a record like those of the local save. Nobody stores it: its step gives it a new one at each start.
template<class T>
class PersistedTutorialCondition : public TutorialCondition, public PersistedState<T>
{
public:
    std::string ID() const override { return SavedConditionID(*this); }
    PersistedObjectRegistrationMode RegistrationMode() const override
    {
        return PersistedObjectRegistrationMode::Manual;
    }
    using PersistedState<T>::LoadState;
    void LoadState() override {}
};
