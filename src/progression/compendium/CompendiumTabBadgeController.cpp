/*
 * Looks through all chains of one category and shows the badge if a reward in them can be claimed.
 * It does so at the start and again after each claim the manager reports, so claiming the last
 * waiting reward hides the badge.
 */
#include "frame/AppInterface.h"
#include "items/model/BaseItemScript.h"
#include "progression/compendium/CompendiumManager.h"
#include "ui/widgets/Show.h"

namespace
{
/// Marks the tab of a category while a discovery on its page waits for its reward.
class CompendiumTabBadgeController : public Component
{
public:
    Ref<SceneObject> badge;
    CompendiumManager::CategoryTypes categoryName{};

    DESCRIBE(CompendiumTabBadgeController, (Component), (badge, categoryName))

private:
    void OnStart() override
    {
        Refresh();
        AppInterface::CompendiumManager->ItemRewardClaimed.Add(this, &CompendiumTabBadgeController::Refresh);
    }

    void Refresh()
    {
        const CompendiumManager& compendium = *AppInterface::CompendiumManager;
        // Stays false for a category without chains, which hides the badge.
        bool isRewardWaiting = false;
        for (const MergeChain& chain : compendium.ChainsOf(categoryName))
            for (const auto& item : chain)
                isRewardWaiting |= compendium.IsItemRewardClaimable(item->uniqueId);
        Show(badge, isRewardWaiting);
    }
};

REGISTER_TYPE(CompendiumTabBadgeController)
}
