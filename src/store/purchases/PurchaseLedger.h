#pragma once

#include <set>
#include <string>

/// How far a transaction of the store has got. A store hands one over again when it has missed the game's answer, and
/// the game may have been killed at any moment before that answer. What is bought lands in two files, so each of them
/// carries its own note, written in one go with what it tells of.
class PurchaseLedger
{
public:
    /// The game state has its part: currencies, the pantry, the boost. The rest goes to the current level.
    static bool IsCredited(const std::string& transaction);
    static void NoteAsCredited(const std::string& transaction);

    /// The save has its part too: what stands on the board or waits in the bubble.
    static bool IsDelivered(const std::string& transaction);
    /// In the current level, with whose next save it reaches the disk.
    static void NoteAsDelivered(const std::string& transaction);

    /// The store has its answer to all others, and won't hand them over again.
    static void ForgetAllBut(const std::set<std::string>& openTransactions);
};
