#pragma once

#include "backend/services/state/QSPersistedManager.h"

struct UniqueIDState
{
    std::int32_t currentID = 0;

    DESCRIBE(UniqueIDState, (), (currentID))
};

/// Numbers for items, pets and customers; none is ever given twice.
class UniqueIDManager : public QSPersistedManager<UniqueIDState>
{
public:
    void Initialize() override;
    std::int64_t GetUniqueID();

    DESCRIBE(UniqueIDManager, (ObservableComponent), ())

private:
    std::string StateModelName() const override { return "UniqueID"; }
    bool ShouldAutoUpdateState() const override { return false; }
};
