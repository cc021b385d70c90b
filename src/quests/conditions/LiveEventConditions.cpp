// Conditions on prize draws, timed events and the cooking competition.

#include "progression/competition/ActiveCompetitionDishInfo.h"
#include "progression/competition/CreativeCookingManager.h"
#include "progression/events/TimedEventManager.h"
#include "progression/gacha/GachaBannerPurchaseOptionViewModel.h"
#include "progression/gacha/GachaManager.h"
#include "quests/conditions/ListeningCondition.h"

namespace
{
// Waits for one free draw. Paid draws, and free ones from another banner when one is named, leave
// it waiting.
class ClaimFreeGachaCondition : public ListeningCondition
{
public:
    static constexpr const char* kLocalizationKey_Default_Description = "Claim a free gacha!";

    std::string gachaBannerID; // empty: any

    DESCRIBE(ClaimFreeGachaCondition, (TutorialCondition), (gachaBannerID))

private:
    void Listen() override
    {
        WaitFor(AppInterface::GachaManager->GachaPurchased, [this](const auto& draw, bool wasFree)
                { return wasFree && (gachaBannerID.empty() || draw.Banner.Identifier == gachaBannerID); });
    }
    std::string DefaultDescription() const override { return Localized(kLocalizationKey_Default_Description); }
};
REGISTER_TYPE(ClaimFreeGachaCondition)

class ClaimEventRewardCondition : public ListeningCondition
{
public:
    static constexpr const char* kLocalizationKey_Default_Description = "Claim an event prize!";

    bool includeExisting = false; // the first prize of the running event

    DESCRIBE(ClaimEventRewardCondition, (TutorialCondition), (includeExisting))

private:
    void Listen() override
    {
        Managers::TimedEventManager& events = *AppInterface::TimedEventManager;
        // Each claimed reward counts from now on, whichever tier it belongs to.
        WaitFor(events.RewardClaimed);
        // Claims made before listening began send no event, so the state is read once here. Index
        // 0 is the first prize, and either its normal or its VIP version is enough. Later tiers
        // are not looked at, and without an unlocked tier nothing is taken as claimed.
        if (includeExisting && events.CurrentPrizeTierUnlocked() > 0 &&
            (events.IsRewardClaimed(0) || events.IsVIPRewardClaimed(0)))
            _occurred = true;
    }
    std::string DefaultDescription() const override { return Localized(kLocalizationKey_Default_Description); }
    std::string Status() const override
    {
        const Managers::TimedEventManager& events = *AppInterface::TimedEventManager;
        // The countdown appears only when the player can do nothing but wait: events are unlocked,
        // none is active and no reward is left to claim. In the other cases the status stays
        // empty.
        const bool isResting = events.Unlocked() && !events.CurrentEventIsActive() && !events.HasUnclaimedRewards();
        return isResting ? Localized("The next games begin in {0}.", events.CurrentEventCountdownString()) : "";
    }
};
REGISTER_TYPE(ClaimEventRewardCondition)

class StartCreativeCookingDishCondition : public TutorialCondition
{
public:
    static constexpr const char* kLocalizationKey_Default_Description = "Start cooking a competition dish.";

    DESCRIBE(StartCreativeCookingDishCondition, (TutorialCondition), ())

private:
    bool CheckConditions() override
    {
        // Reads the state instead of waiting for an event, so a dish begun before the step counts
        // as long as it still cooks. The lock is tested first, and the dishes are not looked at
        // while the competition is locked.
        const Managers::CreativeCookingManager& competition = *AppInterface::CreativeCookingManager;
        return competition.IsUnlocked() && std::ranges::any_of(competition.CurrentCompetitionDishes(),
                                                               [](auto& dish) { return dish->IsCooking(); });
    }
    std::string DefaultDescription() const override { return Localized(kLocalizationKey_Default_Description); }
};
REGISTER_TYPE(StartCreativeCookingDishCondition)
}
