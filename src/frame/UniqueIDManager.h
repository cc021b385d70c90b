#pragma once

#include "frame/IManager.h"
#include "ui/binding/ObservableComponent.h"

#include <cstdint>

/// Numbers for items, pets and customers; none is ever given twice.
class UniqueIDManager : public ObservableComponent, public IManager
{
public:
    std::int64_t GetUniqueID();

    void Initialize() override;

    DESCRIBE(UniqueIDManager, (ObservableComponent), ())
};
