#pragma once

#include "backend/services/state/QSConfigs.h"
#include "backend/services/state/QSPersistedManager.h"

/// A manager of a model that each level has for itself. The level initialises it.
template<class T>
class QSLevelPersistedManager : public QSPersistedManager<T>
{
public:
    virtual void InitializeLevel(const std::string& levelID)
    {
        if (!LevelID.empty() && AppInterface::DataManager)
            AppInterface::DataManager->RemoveDataObserver(this, this->StateModelName(), Key());
        LevelID = levelID;
        this->Initialize();
    }

protected:
    Json Key() const override { return {{"uid", QSConfigs::UserId()}, {"levelID", LevelID}}; }

    std::string LevelID;
};
