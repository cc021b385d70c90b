#pragma once

#include <cstdint>
#include <string>
#include <string_view>
#include <vector>

struct ScoreboardEntry
{
    static constexpr const char* LocalUserId = "local";

    std::string userId;
    int score = 0;
};

/// A leaderboard whose rivals are made up. The same name and progress always give the same ones.
struct ScoreboardData
{
    std::string scoreboardName;
    std::vector<ScoreboardEntry> entries;

    /// Fills the board with rivals, spread evenly between the two scores at full progress, and sorts it. Who was on it
    /// before stands behind rivals of the same score, so that doing nothing wins no prize.
    void AddFakeData(float progress, int desiredEntries, int multiplierMin, int multiplierMax, int multiplierRound);
};
