#pragma once

#include "engine/content/DataAsset.h"
#include "store/Reward.h"

#include <string>
#include <vector>

class CelebrationMenu;

/// A ladder of prizes that points climb, in timed events and in cooking competitions. A tier is a stage's index.
class EventProgression : public DataAsset
{
public:
    static constexpr const char* kLocalizationKey_Congratulation = "CONGRATULATIONS!";

    struct Stage
    {
        int requiredPoints = 0;
        Purchasing::Reward normalReward, vipReward;

        DESCRIBE(Stage, (), (requiredPoints, normalReward, vipReward))
    };

    /// For a place on the leaderboard.
    struct StandingReward
    {
        int maxPlace = 0;
        Purchasing::Reward reward;

        /// The first one that goes down as far as this place; none for a place without a prize.
        static const Purchasing::Reward* TryGetStandingReward(int place, const std::vector<StandingReward>& rewards);

        DESCRIBE(StandingReward, (), (maxPlace, reward))
    };

    std::vector<Stage> stages;
    std::vector<StandingReward> standingRewards;

    int StageCount() const { return int(stages.size()); }
    /// -1 below the first stage.
    int GetTierUnlocked(int points) const;
    // Both are 0 at the top.
    int PointsForNextTier(int points) const;
    float TierProgress(int points) const;

    /// A ladder may have grown since its flags were stored.
    static bool IsClaimed(const std::vector<bool>& claimedTiers, int tier);
    /// Opens the celebration that pays a prize. It pays no experience.
    static CelebrationMenu* Award(Purchasing::Reward prize, const std::string& source);

    // A contest that ends pays what nobody has claimed: the player may have been away.
    static bool CanAwardRest(); // not before there is a town
    static void AwardRest(const Purchasing::Reward& prizes, const std::string& source, const std::string& contest);

    DESCRIBE(EventProgression, (DataAsset), (stages, standingRewards))
};
