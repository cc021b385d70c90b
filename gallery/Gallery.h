#pragma once

#include <functional>
#include <string>
#include <vector>

class DrivenGame;

/// Every window of the game, and how it is brought to the screen with real data. One test looks at them all,
/// tools/gallery saves their pictures. A feature lists its windows in a file of its own beside this one.
class Gallery
{
public:
    struct Row
    {
        std::string name;                              // letters and digits
        std::function<void(DrivenGame&)> open;         // again for each language and size
        std::function<void(DrivenGame&)> prepare = {}; // once, in a new town
        bool isForDevelopers = false;
    };

    static bool Add(const std::vector<Row>& rows);
    static const std::vector<Row>& Rows();

    /// Takes a game that has just started into its town, where nothing is open and nothing is in the way:
    /// the tutorial is over, no quest runs, the HUD has its buttons and Crab Cove can be visited.
    static void EnterTown(DrivenGame& game);
    static void CloseWindows(DrivenGame& game);
};
