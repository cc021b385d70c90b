#pragma once

#include "backend/services/state/QSPersistedManager.h"

/// A manager whose actions come in bursts: it reads its model back when somebody looks at the state, not before.
template<class T>
class AutomaticQSPersistedManager : public QSPersistedManager<T>
{
protected:
    const T& InternalState() const
    {
        if (std::exchange(_dirty, false))
            const_cast<AutomaticQSPersistedManager*>(this)->UpdateLatestState();
        return QSPersistedManager<T>::InternalState();
    }

    void DoAction(const std::string& action, const Json& input = Json::object())
    {
        _dirty = true;
        if (AppInterface::DataManager)
            AppInterface::DataManager->DoAction(action, input);
    }

private:
    mutable bool _dirty = true;
};
