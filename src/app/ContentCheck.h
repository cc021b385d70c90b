#pragma once

#include <string>
#include <vector>

/// Looks for mistakes in the content, also for those that the game would pass over in silence.
class ContentCheck
{
public:
    /// Reads all items, quests and tables before the game begins: a mistake in one of them would spoil others, and the
    /// town. Throws a JsonError for the first one.
    static void Run();

    /// Reads every file and gives each mistake once.
    static std::vector<std::string> Mistakes();
};
