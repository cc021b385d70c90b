/*
 * Registers the gallery's entries for the market, payments, offers, the speed boost and reward
 * videos. Most entries open a window directly through a store function or UIManager. MarketAt and
 * PaymentOf build such functions from a tab or a price, so that similar entries fit on one line.
 * Where a window depends on the state of the game, a preparing function sets it first, as
 * CookAnOmelette does for the timer and the HUD.
 */
#include "Gallery.h"
#include "app/DrivenGame.h"
#include "engine/content/Content.h"
#include "engine/scene/ObjectUniqueName.h"
#include "frame/save/PersistedHideable.h"
#include "frame/time/GameTime.h"
#include "items/model/BaseItemScript.h"
#include "items/model/ItemFactory.h"
#include "items/storage/StoredItemManager.h"
#include "kitchen/appliances/ApplianceScript.h"
#include "kitchen/recipes/RecipeUnlockManager.h"
#include "progression/stats/PlayerStatsManager.h"
#include "store/StoreWindows.h"
#include "store/ads/GormRewardedAds.h"
#include "store/market/MarketManager.h"
#include "store/market/MarketWindow.h"
#include "store/packs/ValuePackManager.h"
#include "store/packs/ValuePackWindow.h"
#include "store/payment/PaymentWindow.h"
#include "store/payment/SpecialOfferWindow.h"
#include "ui/menus/UIManager.h"
#include "world/GameLevel.h"
#include "world/GroundManager.h"

namespace
{
using namespace Purchasing;

std::function<void(DrivenGame&)> MarketAt(int tab)
{
    // The tab is captured by value, because the function runs long after MarketAt has returned.
    // The number is cast without a check and has to be a value of MarketTab, so a change in the
    // order of that enum changes what the entries show.
    return [tab](DrivenGame&) { MarketWindow::OpenAt(MarketTab(tab)); };
}

std::function<void(DrivenGame&)> PaymentOf(const char* window, int gems)
{
    // Copies the pointer, not the text. The window's name must therefore live as long as the
    // table, as a string literal does.
    return [=](DrivenGame&)
    {
        // One class serves both PaymentWindow and GoldenTicketWindow; the resource name decides
        // which layout is loaded.
        AppInterface::UIManager->CreateAndAddMenuFromResource<PaymentWindow>(window)->PopulateFixedCost(
            {}, {}, "Gallery", "", StoreCost::Of(CostType::Gems, gems), {}, {});
    };
}

ValuePackPresentation& StarterOffer()
{
    // A reference to the asset, not a copy: a change made through it would show in every entry
    // that uses the offer.
    return Content::Asset<ValuePackPresentation>("Store/Offers/StarterOffer");
}

void CookAnOmelette(DrivenGame& game)
{
    const auto idOf = [](const char* name) { return ItemFactory::GetPrefabBaseItemByName(name)->uniqueId; };
    // One of each name, so Egg stands twice to give two eggs. They must be in storage before
    // TryToCraft.
    for (const char* name : {"Egg", "Egg", "Cheese"})
        AppInterface::StoredItemManager->AddItemID(idOf(name), 1);
    auto& skillet = *GameLevel::Current->Ground->AddItem(idOf("Skillet"), glm::ivec2(22, 18))->Find<ApplianceScript>();
    // The new skillet gets a few frames to set itself up before it is asked for a recipe.
    game.Wait(0.5f);
    const auto omelette = *skillet.GetRecipeInfo(*ItemFactory::GetPrefabBaseItemByName("Omelette"));
    // Unlocked before crafting, since a new game may not know the recipe yet.
    AppInterface::RecipeUnlockManager->UnlockRecipe(omelette);
    skillet.TryToCraft(omelette);
    game.Wait(6);
}

void AskForGems(DrivenGame& game)
{
    // Starts the purchase from the shop window, as a tap on the offer would. The wait that follows
    // lets the question appear, which PurchaseCancelled then answers with the escape key.
    ShowShopWindow()->InitiateIAP("com.tindlevark.gorm.gems220");
    game.Wait(0.5f);
}
}

[[maybe_unused]] static const bool storeWindows = Gallery::Add({
    {"MarketEnergy", MarketAt(0),
     [](DrivenGame& game)
     {
         // Buys the daily energy and closes the market. When the entry opens the same tab again,
         // that offer has already been used.
         MarketWindow::OpenAt(MarketTab::Energy);
         game.Play("wait 1\ntap BuyDailyEnergy\nkey escape\nwait 2");
     }},
    {"MarketGoods", MarketAt(1)},
    {"MarketSpecials", MarketAt(2)},
    {"MarketCoins", MarketAt(3)},
    {"MarketGems", MarketAt(4)},
    {"MarketHud", [](DrivenGame&) {},
     [](DrivenGame& game)
     {
         // Gathers several things that can be on the HUD together: a skillet at work, the flyer,
         // the market, a value pack and the speed boost button.
         CookAnOmelette(game);
         Instantiate(Content::Template("Store/VideoFlyer")).SetPosition({17, 0, 17});
         AppInterface::MarketManager->Unlock();
         AppInterface::ValuePackManager->AddValuePack(StarterOffer(), false);
         ObjectUniqueName::GetObject("SpeedBoostButton")->Find<PersistedHideable>()->Unhide();
     }},
    {"PracticeShop", AskForGems},
    {"PurchaseCancelled",
     [](DrivenGame& game)
     {
         AskForGems(game);
         game.Play("key escape");
     }},
    {"Payment", PaymentOf("PaymentWindow", 12)},
    {"PaymentForTimer", [](DrivenGame& game) { game.Play("tap Skillet"); }, CookAnOmelette},
    {"PaymentForTicket", PaymentOf("GoldenTicketWindow", 120)},
    {"NotEnoughGems", [](DrivenGame&) { ShowNotEnoughGemsWindow(30); }},
    {"SpecialOffer",
     [](DrivenGame&)
     {
         // The end is counted from the game's clock, so it still lies five minutes ahead after
         // time has been skipped.
         ShowSpecialOfferMenu()->Setup({.cost = 8,
                                        .expirationTime = GameTime::Now() + TimeSpan::FromMinutes(5),
                                        .descriptionText = "One more basket of tomatoes, while they last.",
                                        .offerSprite = {"TomatoBasket"}});
     }},
    {"ValuePack", [](DrivenGame&) { ShowValuePackWindow(StarterOffer(), GameTime::Now()); }},
    {"ValuePackEnded",
     [](DrivenGame&)
     {
         // An empty time in place of Now, unlike the entry above. The window has to be open before
         // the next line, which looks it up and uses it unchecked.
         ShowValuePackWindow(StarterOffer(), {});
         AppInterface::UIManager->GetMenuOfType<ValuePackWindow>()->CloseButtonPressed();
     }},
    {"SpeedBoost", [](DrivenGame&) { ShowSpeedBoostWindow(); }},
    {"SpeedBoostRunning", [](DrivenGame&) { ShowSpeedBoostWindow(); },
     [](DrivenGame&) { AppInterface::PlayerStatsManager->ActivateSpeedBoost(); }},
    {"VideoChoice", [](DrivenGame&) { ShowAdRewardSelectionPopup({}); },
     [](DrivenGame&) { AppInterface::MarketManager->Unlock(); }},
    {"Video", [](DrivenGame&) { GormRewardedAds::ShowRewardedVideo(GormRewardedAds::PlacementNone); }},
    {"VideoReward", [](DrivenGame&)
     { ShowAdRewardReceivedPopup(*Content::Asset<MarketCategory>("Store/Market/Energy").ItemOf("VideoEnergy")); }},
});
