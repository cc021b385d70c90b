#pragma once

#include "app/migrations/ParkTables.h"
#include "frame/save/SaveRecords.h"

#include <map>
#include <set>

namespace Migrations
{
/// Rebuilds the food-truck park on a copy of a level's items. Every question is about the park as it was.
class ParkRebuild
{
public:
    LevelData::Items items;
    std::set<int> newItemIds; // the templates that the player now knows

    explicit ParkRebuild(const LevelData::Items& oldItems);

    void SendCustomersAway();
    /// `isRebuiltAlready`: what stands there as a broken floor is the truck's first area, and stays.
    void Migrate(const FoodTruckMigration& truck, bool isRebuiltAlready);
    void Migrate(const std::vector<ItemMigration>& rows);
    void RemoveOldItems();

private:
    bool Has(int templateId) const { return _instances.contains(templateId); }
    bool Applies(const ItemMigration& row) const;
    void Place(const ItemMigration& row);
    void Create(int templateId, glm::ivec2 cell);
    void Move(int templateId, glm::ivec2 cell);
    void Discard(int templateId);

    std::map<int, std::int64_t> _instances; // by template; of several the last
    std::set<std::int64_t> _discarded, _moved;
};
}
