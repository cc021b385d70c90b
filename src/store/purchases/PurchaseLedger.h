#pragma once

#include <set>
#include <string>

/// Which transactions the player has got. A store hands one over again when it has missed the game's answer.
class PurchaseLedger
{
public:
    static bool IsDelivered(const std::string& transaction);
    /// On the current level, with which it is stored.
    static void NoteAsDelivered(const std::string& transaction);

    /// The store has its answer to all others, and won't hand them over again.
    static void ForgetAllBut(const std::set<std::string>& openTransactions);
};
