#pragma once

#include "engine/core/DateTime.h"
#include "store/StoreCost.h"

#include <cstdint>
#include <glm/vec2.hpp>
#include <map>
#include <set>

class BaseItemScript;
class Consumable;
class Mouse;

/// How far a wish has come after one more try, the best first.
enum class Outcome
{
    Moved,
    Done, // nothing was left to do
    Waiting,
    NoSource // on this level
};

/// How a player comes by things: from the board, by merging, from what grows or is cleared, by cooking. Each call makes
/// the next move, and wants to be called again.
class Supplies
{
public:
    explicit Supplies(Mouse& mouse) : _mouse(mouse) {}

    /// So many in the pantry.
    Outcome Stock(const BaseItemScript& kind, int count);
    /// One more on the board.
    Outcome Grow(const BaseItemScript& kind);
    /// One more on the fire.
    Outcome Cook(const BaseItemScript& dish);
    /// What is left of it; none when it isn't cooking.
    static TimeSpan TimeOnTheFire(const BaseItemScript& dish);
    /// Three of them, unless they lie farther apart than so many cells.
    bool Merge(const BaseItemScript& kind, float farthest = 99);
    bool Clear(const Consumable& obstacle);

    /// What the calls since `Forget` have asked for is kept from later ones, until the next `Forget`.
    void Reserve() { _reserved = _asked; }
    void Forget() { _asked = _reserved = {}, _savingUp = {}, _lacking = {}; }
    /// What the calls since `Forget` have found no source of, and how many they want.
    const std::map<const BaseItemScript*, int>& Lacking() const { return _lacking; }
    bool IsReserved(const BaseItemScript& kind) const;
    /// A task costs more gold or energy than there is: until the next `Forget` none goes to anything else.
    void SaveUp(Purchasing::CostType means) { _savingUp.insert(means); }
    bool IsSavingUp(Purchasing::CostType means) const { return _savingUp.contains(means); }

private:
    bool MayUse(const BaseItemScript& kind);
    Outcome Harvest(const BaseItemScript& kind);
    bool Carry(const BaseItemScript& item, glm::ivec2 cell);

    Mouse& _mouse;
    std::set<int> _asked, _reserved;
    std::set<Purchasing::CostType> _savingUp;
    std::map<const BaseItemScript*, int> _lacking;
    std::set<std::int64_t> _outOfHand; // couldn't be picked up or merged onto: others are merged in their place
    std::map<std::int64_t, int> _dragsTowards;
};
