// What the buttons of a pedlar's window do.

#include "progression/ProgressionWindows.h"
#include "progression/gacha/GachaBannerPurchaseOptionViewModel.h"
#include "progression/gacha/GachaManager.h"
#include "progression/gacha/GachaRewardListViewModel.h"
#include "progression/gacha/GachaRewardSequence.h"
#include "ui/binding/PropertyRef.h"
#include "world/GameLevel.h"

namespace
{
// Buys the chosen draw and plays its rewards, or leads to the store when the player can't pay.
class PurchaseGachaAction : public Component
{
public:
    PropertyRef bannerProperty; // one of its purchase options

    void Activate()
    {
        const auto option = bannerProperty.GetValue<std::shared_ptr<Gacha::GachaBannerPurchaseOptionViewModel>>();
        // A free pull is checked first, as it needs no money. The cost of 0 gems serves only to
        // reach DirectToStore, and is in gems even when the draw costs gold.
        if (!option->HasFreePulls() && !option->Cost.CanAfford())
            return Purchasing::StoreCost{Purchasing::CostType::Gems, 0, {}, {}}.DirectToStore();

        const auto results = AppInterface::GachaManager->PurchaseGacha(*option);
        // No result means that nothing was bought, which is different from an empty list of
        // prizes.
        if (!results)
            return Log::Error("Error during purchase. Gacha was not purchased.");
        const GameLevel& level = *GameLevel::Current;
        // Comes after the purchase, so a level without the sequence misses only the show.
        if (!level.gachaRewardSequence)
            return Log::Error("GachaRewardSequence not found in level {}. Rewards were still given.",
                              level.LevelIdentifier());
        // With no prizes there is nothing to play.
        if (!results->empty())
            level.gachaRewardSequence->Play(std::make_shared<Gacha::GachaRewardListViewModel>(*results));
    }

    DESCRIBE(PurchaseGachaAction, (Component), (bannerProperty, Activate))
};
REGISTER_TYPE(PurchaseGachaAction)

class ShowGachaDropRatesAction : public Component
{
public:
    PropertyRef bannerProperty;

    // Passes the bound object on as it is. Opening the window needs neither a price nor a free
    // pull.
    void Activate() { ShowGachaDropRateWindow(bannerProperty.GetValue<ObjectRef>()); }

    DESCRIBE(ShowGachaDropRatesAction, (Component), (bannerProperty, Activate))
};
REGISTER_TYPE(ShowGachaDropRatesAction)
}
