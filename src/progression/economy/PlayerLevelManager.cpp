/*
 * Keeps the player's level and experience and raises the level once the displayed experience, not
 * the stored one, reaches the cost. OnFrame looks for that moment and calls LevelUp, which sends
 * an action and tells listeners only if the level has really changed. The rewards wait in the
 * state as unpaidLevels until TakeLevelUpReward adds them up and hands them to its caller.
 */
#include "progression/economy/PlayerLevelManager.h"

#include "items/rewards/DooberCurrencyViewModel.h"
#include "items/rewards/DooberManager.h"
#include "params/IParameterManager.h"
#include "params/records/GameParameters.h"
#include "reports/analytics/CustomEvents.h"
#include "store/Reward.h"
#include "world/GameLevel.h"

REGISTER_TYPE(PlayerLevelState)
REGISTER_TYPE(PlayerLevelManager)

namespace
{
PryxParameters::GameParameters Settings()
{
    return AppInterface::ParameterManager->Settings<PryxParameters::GameParameters>();
}

/// Where a level finds its entry in a list that may end sooner than the levels do; its last entry goes on for ever.
int EntryOf(int level, int count)
{
    // Level 1 finds entry 0, and with 5 entries level 9 finds entry 4. A count of 0 still gives 0,
    // so ExpToNextLevel tests for an empty list first.
    return std::clamp(level - 1, 0, std::max(0, count - 1));
}
}

int PlayerLevelManager::CurrentLevel() const
{
    return InternalState().currentLevel;
}

int PlayerLevelManager::CurrentExperience() const
{
    return InternalState().currentExperience;
}

const std::vector<int>& PlayerLevelManager::LevelExpCosts() const
{
    // Read once and then kept, so costs that change later are not noticed. An empty list is asked
    // for again on the next call.
    if (_cachedLevelExpCosts.empty())
        for (int i = 0, count = Settings().LevelExpCostsLength(); i < count; ++i)
            _cachedLevelExpCosts.push_back(Settings().LevelExpCosts(i));
    return _cachedLevelExpCosts;
}

int PlayerLevelManager::ExpToNextLevel() const
{
    const auto& costs = LevelExpCosts();
    // Without costs the next level is put out of reach, instead of being free.
    return costs.empty() ? std::numeric_limits<int>::max() : costs[EntryOf(CurrentLevel(), int(costs.size()))];
}

int PlayerLevelManager::ExpPerMerge() const
{
    return Settings().ExpPerMerge();
}

void PlayerLevelManager::GainExp(int expValue)
{
    // This does not raise the level itself; OnFrame does so when the displayed experience has
    // caught up.
    DoAction("PlayerGainExperienceAction", {{"expValue", expValue}});
    ExpGained.Raise(expValue);
    RaisePropertyChanged("CurrentExperience");
}

void PlayerLevelManager::LevelUp()
{
    const int previousLevel = CurrentLevel();
    DoAction("PlayerLevelUpAction", {{"levelExpCosts", LevelExpCosts()}});
    // The action may leave the level as it was. Then nothing is announced or logged.
    if (CurrentLevel() == previousLevel)
        return;
    RaisePropertyChanged("CurrentExperience");
    RaisePropertyChanged("CurrentLevel");
    LeveledUp.Raise();
    AnalyticsEventService::CustomEvents::LogLevelReached();
}

bool PlayerLevelManager::IsNextLevelReached() const
{
    return AppInterface::DooberManager->Exp->DisplayedValue() >= ExpToNextLevel();
}

void PlayerLevelManager::OnFrame()
{
    if (!GameLevel::Current || !AppInterface::DooberManager)
        return;
    constexpr int mostInAFrame = 10;
    // Enough experience for several levels is worked off in one frame, up to ten of them; the rest
    // waits for the next frame.
    for (int i = 0; i < mostInAFrame && _levelUpPause.IsOver() && IsNextLevelReached(); ++i)
    {
        _levelUpPause.Begin();
        const int previousLevel = CurrentLevel();
        LevelUp();
        // The pause ends early only after a success, so the loop can go straight on. If the level
        // stays the same, the pause holds and keeps the attempt from being repeated on each frame.
        if (CurrentLevel() != previousLevel)
            _levelUpPause.End();
    }
}

int PlayerLevelManager::CoinsFromLevelUp(int previousLevel) const
{
    return previousLevel <= 2 ? 50 : 100;
}

int PlayerLevelManager::EnergyFromLevelUp(int previousLevel) const
{
    return Settings().LevelEnergyReward(EntryOf(previousLevel, Settings().LevelEnergyRewardLength()));
}

int PlayerLevelManager::GemsFromLevelUp(int) const
{
    return 0;
}

bool PlayerLevelManager::HasLevelUpReward() const
{
    return InternalState().unpaidLevels > 0;
}

int PlayerLevelManager::LastPaidLevel() const
{
    // Never below 1, the level at which a player starts.
    return std::max(1, CurrentLevel() - InternalState().unpaidLevels);
}

Purchasing::Reward PlayerLevelManager::TakeLevelUpReward()
{
    Purchasing::Reward reward;
    // Has to be read before the action, because it is worked out from the unpaid levels that the
    // action settles.
    const int lastPaid = LastPaidLevel();
    DoAction("TakeLevelUpRewardAction");
    // The rewards belong to the levels left, so the current one is not counted. At level 4 with 2
    // unpaid the loop runs over 2 and 3, and the gold is 50 + 100 = 150.
    for (int level = lastPaid; level < CurrentLevel(); ++level)
    {
        reward.goldAmount += CoinsFromLevelUp(level);
        reward.energyAmount += EnergyFromLevelUp(level);
        reward.gemsAmount += GemsFromLevelUp(level);
    }
    return reward;
}
