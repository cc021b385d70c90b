/*
 * Turns values set in a template into a celebration: Activate logs them as a reward and then opens
 * the window, which does the paying.
 */
#include "hud/HudWindows.h"
#include "items/model/BaseItemScript.h"
#include "store/Reward.h"

namespace
{
/// Opens a celebration with the rewards that its template names. Buttons and animations call it.
class ShowCelebration : public Component
{
public:
    std::string text; // a text key
    Sprite icon;
    int level = 0, energy = 0, gems = 0, coins = 0, exp = 0;
    std::vector<Ref<BaseItemScript>> rewardItems;
    // Matched to `rewardItems` by position; entries without a partner are not granted.
    std::vector<int> rewardItemCounds;

    void Activate()
    {
        // This record serves the log alone, and carries neither level nor experience.
        Purchasing::Reward reward;
        reward.goldAmount = coins;
        reward.gemsAmount = gems;
        reward.energyAmount = energy;
        reward.items = rewardItems;
        reward.itemAmounts = rewardItemCounds;
        reward.LogGranted("ShowCelebration_" + Name(), nullptr);
        ShowCelebrationMenu(text, icon, level, energy, gems, coins, exp, rewardItems, rewardItemCounds);
    }

    DESCRIBE(ShowCelebration, (Component),
             (text, icon, level, energy, gems, coins, exp, rewardItems, rewardItemCounds, Activate))
};
REGISTER_TYPE(ShowCelebration)
}
