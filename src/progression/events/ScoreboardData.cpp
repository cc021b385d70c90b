/*
 * Pads a leaderboard with made-up rivals whose ids follow from the board's name and whose scores
 * rise evenly between two bounds scaled by progress, then sorts it from high to low.
 */
#include "progression/events/ScoreboardData.h"

#include "engine/core/Rounding.h"
#include "frame/util/StringUtils.h"

#include <algorithm>
#include <fmt/format.h>

void ScoreboardData::AddFakeData(float progress, int desiredEntries, int multiplierMin, int multiplierMax,
                                 int multiplierRound)
{
    const int count = desiredEntries - int(entries.size());
    const auto firstId = std::uint32_t(StringUtils::StringHash(scoreboardName));
    std::vector<ScoreboardEntry> rivals;
    for (int i = 0; i < count; ++i)
    {
        const float rank = float(i) / float(std::max(1, count - 1));
        int score = ToNearest((float(multiplierMin) + float(multiplierMax - multiplierMin) * rank) * progress);
        // With a rounding of 50, a score of 1234 gives 24.68, which becomes 25 and then 1250.
        if (multiplierRound >= 2)
            score = ToNearest(float(score) / float(multiplierRound)) * multiplierRound;
        rivals.push_back({fmt::format("fake{}", std::int32_t(firstId + std::uint32_t(i))), score});
    }
    entries.insert(entries.begin(), rivals.rbegin(), rivals.rend());
    std::stable_sort(entries.begin(), entries.end(), [](const auto& a, const auto& b) { return a.score > b.score; });
}
