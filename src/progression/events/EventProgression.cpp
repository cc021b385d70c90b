/*
 * Works out from points how far a player has come on an event's ladder, and from a place which
 * prize it earns. The lookups rest on sorted lists: stages by rising requiredPoints, standing
 * rewards by rising maxPlace. Award shows a prize in the celebration window and logs it, and
 * AwardRest does the same for prizes left over from a contest that has ended.
 */
#include "progression/events/EventProgression.h"

#include "frame/AppInterface.h"
#include "hud/GameOverlayHudMenu.h"
#include "hud/HudWindows.h"
#include "hud/celebrations/CelebrationMenu.h"
#include "items/model/BaseItemScript.h"
#include "items/model/ItemFactory.h"
#include "ui/binding/StringExtensions.h"
#include "ui/menus/UIManager.h"
#include "world/GameLevel.h"

REGISTER_TYPE(EventProgression::Stage)
REGISTER_TYPE(EventProgression::StandingReward)
REGISTER_TYPE(EventProgression)

using Purchasing::Reward;

const Reward* EventProgression::StandingReward::TryGetStandingReward(int place,
                                                                     const std::vector<StandingReward>& rewards)
{
    // A place of 0 or less earns nothing. With maxPlace 1, 3 and 10, place 2 gets the second
    // reward and place 11 none. The result points into `rewards` and lives no longer than that
    // list.
    if (place > 0)
        for (const StandingReward& standing : rewards)
            if (standing.maxPlace >= place)
                return &standing.reward;
    return nullptr;
}

int EventProgression::GetTierUnlocked(int points) const
{
    int tier = -1;
    // Stops at the first stage that is not reached. With 10, 20 and 50 required, 25 points give
    // tier 1, and 5 points leave it at -1.
    while (tier + 1 < StageCount() && points >= stages[tier + 1].requiredPoints)
        ++tier;
    return tier;
}

int EventProgression::PointsForNextTier(int points) const
{
    const int next = GetTierUnlocked(points) + 1;
    // 0 stands for no further tier, and TierProgress relies on that.
    return next < StageCount() ? stages[next].requiredPoints : 0;
}

float EventProgression::TierProgress(int points) const
{
    const int goal = PointsForNextTier(points);
    if (goal == 0)
        return 0;
    const int tier = GetTierUnlocked(points);
    const int base = tier >= 0 ? stages[tier].requiredPoints : 0;
    // Counts from the last tier reached, not from zero: 25 points between 20 and 50 are 5 / 30,
    // about 0.17. Below the first tier the base is 0.
    return float(points - base) / float(goal - base);
}

bool EventProgression::IsClaimed(const std::vector<bool>& claimedTiers, int tier)
{
    // The list may be shorter than the ladder; a tier beyond its end counts as not claimed.
    return tier >= 0 && tier < int(claimedTiers.size()) && claimedTiers[tier];
}

CelebrationMenu* EventProgression::Award(Reward prize, const std::string& source)
{
    // `prize` is a copy, so exchanging its items leaves the caller's reward as it was.
    for (Ref<BaseItemScript>& item : prize.items)
        item = ItemFactory::GetRealItem(item);
    CelebrationMenu* window =
        ShowCelebrationMenu(kLocalizationKey_Congratulation, prize.Icon(), 0, prize.energyAmount, prize.gemsAmount,
                            prize.goldAmount, 0, prize.items, prize.itemAmounts);
    prize.LogGranted(source, nullptr);
    return window;
}

bool EventProgression::CanAwardRest()
{
    // AwardRest does not test this itself, so its caller has to ask first.
    return GameLevel::Current && AppInterface::UIManager && ActiveGameOverlayHudMenu();
}

void EventProgression::AwardRest(const Reward& prizes, const std::string& source, const std::string& contest)
{
    const std::string name = StringExtensions::GetLocalizedString(contest);
    if (CelebrationMenu* window = Award(prizes, source))
        window->ShowSubtitle(StringExtensions::GetLocalizedString("{0} is over. These prizes were still yours.", name));
}
