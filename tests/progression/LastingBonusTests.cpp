/*
 * Checks that bonuses promised for good are really paid, survive a restart, and are described in
 * the right words. Each bonus is measured through its effect: the gold a guest hands over, a
 * player stat, or the room in the pantry. The fixture founds a town with gold and a PieTruck, and
 * Serve sells one dish to a guest who wants exactly that.
 */
#include "app/KeptTown.h"
#include "engine/core/Random.h"
#include "engine/scene/SceneSearch.h"
#include "engine/ui/Label.h"
#include "kitchen/appliances/ApplianceScript.h"
#include "kitchen/customers/NPCTrader.h"
#include "progression/compendium/CompendiumManager.h"
#include "progression/economy/CurrencyManager.h"
#include "progression/stats/PlayerStatsManager.h"
#include "progression/stats/StatModifier.h"
#include "ui/binding/LocalizationManager.h"

namespace
{
class LastingBonus : public KeptTown
{
protected:
    LastingBonus()
    {
        Found();
        AppInterface::CurrencyManager->DebugAddGold(1000);
        GameLevel::Current->Ground->AddItem(Kind("PieTruck").uniqueId, glm::ivec2(24, 20));
        game->Wait(1);
    }

    /// What a guest pays for it, chance aside.
    int Serve(const std::string& dish)
    {
        AppInterface::CompendiumManager->GainedItem(Kind(dish).uniqueId);
        AppInterface::StoredItemManager->AddItemID(Kind(dish).uniqueId, 1);
        auto* guest =
            GameLevel::Current->Ground->AddItem(Kind("CustomerCowboy").uniqueId, glm::ivec2(24, 23))->Find<NPCTrader>();
        guest->desiredItem = &Kind(dish);
        guest->expOnTrade = 0; // a new level would pay, too
        game->Wait(0.2f);
        const int gold = AppInterface::CurrencyManager->goldAmount();
        // Seeded just before the sale, so two calls meet the same chance and differ by the bonus
        // alone.
        Random::Seed(1);
        guest->DidTapItemUi();
        game->Wait(5);
        Gallery::CloseWindows(*game);
        // The dish and the guest were added before the gold was first read, so the difference
        // covers the sale and not what came earlier.
        return AppInterface::CurrencyManager->goldAmount() - gold;
    }
    static int Shelves()
    {
        const StoredItemManager& pantry = *AppInterface::StoredItemManager;
        // Used and free places together give the capacity, whatever is stored at the moment.
        return pantry.TotalItemsStored() + pantry.GetEmptySpaceForCategory(*pantry.mainStorageLimit);
    }
};
}

// The bonuses are earned one after another in the same town, so each is compared with the value
// just before it. Measuring the first one means selling a soup, once before the FeastPie is served
// and again after.
TEST_F(LastingBonus, WhatIsPromisedForGoodIsPaid)
{
    const struct
    {
        const char* promise;
        std::function<void()> earn;
        std::function<float()> number;
        float factor;
    } bonuses[] = {
        {"guests pay a quarter more", [&] { Serve("FeastPie"); }, [&] { return float(Serve("TomatoSoup")); }, 1.25f},
        {"guests pay in gems more often", [&] { Serve("CrabFeast"); },
         [] { return AppInterface::PlayerStatsManager->customerRareRewardIncrease.Value(); }, 2},
        {"a new shelf holds more", [&] { game->Play("tap Pantry\nwait 1\ntap NewShelf\nwait 1\nkey escape\nwait 1"); },
         [] { return float(Shelves()); }, 1.25f},
    };
    for (const auto& [promise, earn, number, factor] : bonuses)
    {
        const float before = number();
        earn();
        // Gold and shelf places are whole numbers, so a quarter more is rounded down: 10 becomes
        // 12. The doubled stat is a plain float and needs no rounding.
        EXPECT_FLOAT_EQ(number(), factor < 2 ? std::floor(before * factor) : before * factor) << promise;
        Open();
        EXPECT_GT(number(), before) << promise << ", after a restart too";
    }
}

TEST_F(LastingBonus, OfASignatureDishIsToldAndTheTrucksWindowShowsIt)
{
    const auto reads = [](const std::string& words)
    {
        return std::ranges::any_of(Scene::FindAll<Label>(), [&](const Label* label)
                                   { return label->Object().IsActiveInHierarchy() && label->text == words; });
    };
    const auto readsInWindow = [&](const std::string& words)
    {
        game->Play("look PieTruck\nwait 1\ntap PieTruck\nwait 1\ntap \"Signature dishes\"\nwait 1\n"
                   "tap \"Crab feast\"\nwait 1");
        // Has to be read before the windows close, because reads looks at labels that are active.
        const bool found = reads(words);
        Gallery::CloseWindows(*game);
        return found;
    };
    AppInterface::CompendiumManager->GainedItem(Kind("CrabFeast").uniqueId);
    AppInterface::StoredItemManager->AddItemID(Kind("CrabFeast").uniqueId, 1);
    EXPECT_TRUE(readsInWindow("Once you serve it: guests pay in gems more often."));

    // No guest is needed here: taking the dish out of the pantry is enough for the bonus to count
    // as won and be announced.
    AppInterface::StoredItemManager->RemoveItemID(Kind("CrabFeast").uniqueId, 1);
    game->Wait(1.5f);
    EXPECT_TRUE(reads("Yours for good: guests pay in gems more often."));
    // Gives the announcement time to go. Its words are the same as those in the window, and reads
    // can't tell the two labels apart.
    game->Wait(2);
    EXPECT_TRUE(readsInWindow("Yours for good: guests pay in gems more often."));
}

// The texts are collected language by language, so the expected list depends on the order of the
// supported locales: both English texts first, then both German ones with a comma in 1,2.
TEST_F(LastingBonus, OfADecorationIsToldWithTheDecimalSignOfTheLanguage)
{
    std::vector<std::string> told;
    for (const auto& locale : AppInterface::LocalizationManager->GetSupportedLocales())
    {
        AppInterface::LocalizationManager->SetActiveLocale(locale);
        for (const char* modifier : {"BeehiveHarvest", "FountainEnergy"})
            told.push_back(
                Content::Asset<Stats::StatModifier>(fmt::format("Stats/STATMOD_{}", modifier)).ModifierString(1));
    }
    EXPECT_THAT(told, testing::ElementsAre("x1.2 Harvest speed!", "+10 Max energy!", "x1,2 Erntetempo!",
                                           "+10 Höchstenergie!"));
}
