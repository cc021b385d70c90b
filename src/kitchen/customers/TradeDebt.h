#pragma once

#include "engine/core/Described.h"

#include <vector>

/// What a trade has yet to pay. It is saved with the customer, for the game may end while the dish is eaten.
struct TradeDebt
{
    bool owesCurrencies = false;      // the experience too
    int gold = 0, energy = 0;         // before boosts
    std::vector<int> overflowItemIDs; // of rewards that found no cell

    bool IsSettled() const { return !owesCurrencies && overflowItemIDs.empty(); }

    DESCRIBE(TradeDebt, (), (owesCurrencies, gold, energy, overflowItemIDs))
};
