#pragma once

#include "engine/core/PerGame.h"
#include "engine/scene/Component.h"

#include <glm/vec2.hpp>
#include <map>
#include <optional>

class BaseItemScript;
class GameLevel;
class ItemData;

/// Takes the food trucks along from level to level, with whatever cooks in them, and parks them on the road. It stands
/// on a level's root.
class FoodTruckLineup : public Component
{
public:
    glm::ivec2 foodTruckLineupStart{0};
    float lineupMoveDistance = 5; // from where a truck drives in
    /// Of this town. Once discovered, they are here whenever the player is.
    std::vector<Ref<BaseItemScript>> ownTrucks;

    DESCRIBE(FoodTruckLineup, (Component), (foodTruckLineupStart, lineupMoveDistance, ownTrucks))

private:
    void OnCreated() override;
    void OnStart() override;
    void Depart();
    void Arrive();
    static bool IsOnItsWay(const BaseItemScript& truck);
    void RemoveOldCopies();
    std::optional<glm::ivec2> PlaceFor(const BaseItemScript& kind) const;
    void Park(const std::shared_ptr<ItemData>& record) const;
    void ReplaceLostTrucks() const;

    static inline PerGame<std::vector<std::shared_ptr<ItemData>>> _foodTrucks; // on their way
    std::map<int, glm::ivec2> _oldPlaces;                                      // of the copies, by their kind
    Ref<GameLevel> _level;
};
