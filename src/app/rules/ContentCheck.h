#pragma once

#include <string>
#include <vector>

/// Looks for mistakes in the content, also for those that the game would pass over in silence. Its source lists the
/// rules.
class ContentCheck
{
public:
    /// Looks at what would spoil a town, before the game begins. Throws a JsonError for the first mistake.
    static void Run();

    /// Reads every file, looks at all rules and gives each mistake once: file, place and reason.
    static std::vector<std::string> FindMistakes();
};
