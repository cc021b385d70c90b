// What the buttons of the event window do.

#include "progression/events/ActiveEventTierInfo.h"
#include "progression/events/TimedEventManager.h"
#include "ui/SoundManager.h"
#include "ui/binding/PropertyRef.h"

namespace
{
// Claims the prize that the button is bound to. The manager gets the tier's index and the VIP
// flag, not the prize object itself.
class ClaimEventRewardAction : public Component
{
public:
    PropertyRef rewardProperty;

    void Activate()
    {
        const auto prize = rewardProperty.GetValue<std::shared_ptr<ActiveEventTierRewardInfo>>();
        SoundManager::Play(&SoundManager::Collect);
        // The binding may hold no prize, and a prize may have lost its tier because the event is
        // over. In both cases nothing is claimed.
        if (const auto tier = prize ? prize->Tier() : nullptr)
            AppInterface::TimedEventManager->ClaimReward(tier->TierIndex, prize->IsVIP());
    }

    DESCRIBE(ClaimEventRewardAction, (Component), (rewardProperty, Activate))
};
REGISTER_TYPE(ClaimEventRewardAction)

class ClaimEventStandingRewardAction : public Component
{
public:
    void Activate() { AppInterface::TimedEventManager->ClaimStandingReward(); }

    DESCRIBE(ClaimEventStandingRewardAction, (Component), (Activate))
};
REGISTER_TYPE(ClaimEventStandingRewardAction)

class RefreshTimedEventLeaderboardAction : public Component
{
public:
    void Activate() { AppInterface::TimedEventManager->RefreshScoreboard(); }
    // Made for a toggle, which reports both of its changes: switching on refreshes the scoreboard,
    // switching off does nothing.
    void Toggle(bool value)
    {
        if (value)
            Activate();
    }

    DESCRIBE(RefreshTimedEventLeaderboardAction, (Component), (Activate, Toggle))
};
REGISTER_TYPE(RefreshTimedEventLeaderboardAction)
}
