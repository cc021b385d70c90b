// Conditions on the numbers that grow with the town.

#include "progression/reputation/Reputation.h"
#include "progression/reputation/ReputationRequirement.h"
#include "progression/stats/PlayerStatsManager.h"
#include "progression/stats/Stat.h"
#include "progression/stats/StatUpgradeChain.h"
#include "quests/LevelItems.h"
#include "quests/conditions/TutorialCondition.h"

namespace
{
class StatValueCondition : public TutorialCondition
{
public:
    Stats::StatRef stat;
    float minValue = 0, maxValue = 0;

    DESCRIBE(StatValueCondition, (TutorialCondition), (stat, minValue, maxValue))

private:
    // Both ends count: with 2 to 4, a stat of 4 meets it and 4.5 does not. A stat that grows past
    // maxValue makes the condition unmet again.
    bool CheckConditions() override { return minValue <= stat.Value() && stat.Value() <= maxValue; }
    std::string DefaultDescription() const override
    {
        // Without a stat value the name is left empty instead of being read through null.
        return "Improve " + (stat.statValue ? stat.statValue->Name() : std::string());
    }
};
REGISTER_TYPE(StatValueCondition)

class UpgradeStatCondition : public TutorialCondition
{
public:
    Ref<Stats::StatUpgradeChain> chain;
    int minLevelZeroBased = 0;
    std::vector<Ref<BaseItemScript>> itemTargets; // where it is bought

    DESCRIBE(UpgradeStatCondition, (TutorialCondition), (chain, minLevelZeroBased, itemTargets))

private:
    // The number is compared with CurrentLevel as it is, with nothing added: 2 is met at a
    // CurrentLevel of 2 and not at 1. Without a chain it is never met.
    bool CheckConditions() override { return chain && chain->CurrentLevel() >= minLevelZeroBased; }
    // Reaching the level is all that is asked, so the lasting answer is the same as the current
    // one.
    bool IsMetForGood() override { return CheckConditions(); }
    std::string DefaultDescription() const override { return "Improve " + (chain ? chain->Name() : std::string()); }
    BaseItemScript* DefaultItemToFocus() const override
    {
        // The order of itemTargets is a ranking: the first kind for which an item is found gets
        // the focus, and later kinds serve only when the earlier ones are absent. Null means that
        // none was found.
        for (const BaseItemScript* kind : itemTargets)
            if (BaseItemScript* item = LevelItems::First(kind))
                return item;
        return nullptr;
    }
};
REGISTER_TYPE(UpgradeStatCondition)

class CanAffordUpgradeCondition : public TutorialCondition
{
public:
    Ref<Stats::StatUpgradeChain> chain;

    DESCRIBE(CanAffordUpgradeCondition, (TutorialCondition), (chain))

private:
    // Asked afresh at each check and not declared met for good, since spending can make the
    // upgrade unaffordable again.
    bool CheckConditions() override { return chain && chain->CanAffordUpgrade(); }
};
REGISTER_TYPE(CanAffordUpgradeCondition)

class ReputationTitleCondition : public TutorialCondition
{
public:
    static constexpr const char* kLocalizationKey_Default_Description = "Achieve {0} status";

    ReputationRequirement reputationRequirement;

    DESCRIBE(ReputationTitleCondition, (TutorialCondition), (reputationRequirement))

private:
    // The requirement decides by itself; the title below serves only the text.
    bool CheckConditions() override { return reputationRequirement.IsSatisfied(); }
    bool IsMetForGood() override { return CheckConditions(); }
    std::string Title() const
    {
        const StringData* title = reputationRequirement.reputationTitle;
        // A requirement without a title gives an empty name, so the description can still be
        // built.
        return title ? Localized(title->data) : std::string();
    }
    std::string DefaultDescription() const override { return Localized(kLocalizationKey_Default_Description, Title()); }
};
REGISTER_TYPE(ReputationTitleCondition)

class TotalCustomersFedCondition : public TutorialCondition
{
public:
    static constexpr const char* kLocalizationKey_Default_Description = "Feed {0} total customers.";

    int requiredAmount = 1;

    DESCRIBE(TotalCustomersFedCondition, (TutorialCondition), (requiredAmount))

private:
    // The total itself is compared, with no starting value taken off. Customers fed before the
    // quest count, so with 50 required a player who has fed 60 meets it at once.
    bool CheckConditions() override { return AppInterface::PlayerStatsManager->CustomersFed() >= requiredAmount; }
    bool IsMetForGood() override { return CheckConditions(); }
    std::string DefaultDescription() const override
    {
        return Localized(kLocalizationKey_Default_Description, requiredAmount);
    }
};
REGISTER_TYPE(TotalCustomersFedCondition)
}
