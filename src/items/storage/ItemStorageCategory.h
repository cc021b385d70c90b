#pragma once

#include "engine/content/DataAsset.h"
#include "progression/stats/StatRef.h"

#include <string>

/// How many items fit into the pantry. Several categories may share one limit.
class ItemStorageCategoryLimit : public DataAsset
{
public:
    Stats::StatRef maxStored;

    const Stats::IStat& MaxStored() const { return maxStored; }

    DESCRIBE(ItemStorageCategoryLimit, (DataAsset), (maxStored))
};

/// A shelf of the pantry.
class ItemStorageCategory : public DataAsset
{
public:
    std::string displayName;
    Ref<ItemStorageCategoryLimit> limit; // none: as many as there are

    int MaxStored() const { return limit->maxStored.IntValue(); }

    DESCRIBE(ItemStorageCategory, (DataAsset), (displayName, limit))
};
