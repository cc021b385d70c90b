#pragma once

/// Reads all items and quests before the game begins: a mistake in one of them would spoil others, and the town.
class ContentCheck
{
public:
    /// Throws a JsonError for the first mistake, also for those that the game would pass over in silence.
    static void Run();
};
