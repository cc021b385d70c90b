/*
 * Stats are computed from a base value and active modifiers, stored in the game's model, and
 * raised by upgrade chains that are paid for. The tests build small assets from JSON and link them
 * by hand: a chain raises its backing stat, which sets how strongly its modifiers count. Customers
 * and speed boosts use the same stats through the player's stats manager. The last tests watch a
 * button and a set of models follow a stat.
 */
#include "progression/EconomyGame.h"

#include "progression/stats/ModifierStackStat.h"
#include "progression/stats/MutableValueStat.h"
#include "progression/stats/StatModifier.h"
#include "progression/stats/StatUpgradeChain.h"
#include "progression/stats/UpgradeButton.h"

#include "engine/Engine.h"
#include "engine/content/Content.h"
#include "engine/content/TemplateReader.h"
#include "engine/ui/Button.h"
#include "engine/ui/Label.h"
#include "progression/stats/SetModelFromStat.h"
#include "ui/menus/UIManager.h"

using namespace Stats;

namespace
{
// Makes an asset with the given fields and registers it under "Stats/", where templates can refer
// to it by name. Content takes over the ownership; the reference stays good because moving the
// pointer doesn't move the object.
template<class T>
T& MakeAsset(const std::string& name, const std::string& fields = "{}")
{
    auto asset = std::make_unique<T>();
    T& made = *asset;
    made.SetName(name);
    JsonReader reader(JsonReader::Rules::Model);
    TypeInfo::Of<T>().Read(Json::parse(fields), &made, reader);
    Content::Add("Stats/" + name, std::move(asset));
    return made;
}
}

TEST_F(EconomyGame, ModifiersChangeAStatInTheirOrder)
{
    StatModifier& add = MakeAsset<StatModifier>("STATMOD_Add", R"({"operation": "Add", "value": 5})");
    StatModifier& twice = MakeAsset<StatModifier>("STATMOD_Twice", R"({"operation": "Multiply", "value": 2})");
    ModifierStackStat stack;
    stack.baseValue = StatRef::WithConst(10);
    stack.modifiers = {&add, &twice};
    EXPECT_EQ(stack.Value(), 10) << "none is active";

    // In list order this is (10 + 5) * 2 = 30. After the swap it is 10 * 2 + 5 = 25, so the order
    // of the list matters and not the kind of operation.
    add.SetActiveCount(1);
    twice.SetActiveCount(1);
    EXPECT_EQ(stack.Value(), 30);
    std::swap(stack.modifiers[0], stack.modifiers[1]);
    EXPECT_EQ(stack.Value(), 25);

    add.SetActiveCount(3);
    EXPECT_EQ(stack.Value(), 25) << "three times is as good as once";
    // Now the count matters: doubling twice gives 10 * 4 = 40, and adding 5 three times gives 15
    // more.
    add.repeatByActiveCount = twice.repeatByActiveCount = true;
    twice.SetActiveCount(2);
    EXPECT_EQ(stack.Value(), 10 * 4 + 15);
    // A negative count ends at zero instead of turning the modifier round.
    twice.SetActiveCount(-1);
    EXPECT_EQ(twice.ActiveCount(), 0);
}

TEST_F(EconomyGame, WholeValuesGoToTheEvenNeighbour)
{
    // Halves go to the even side, so 2.5 becomes 2 but 3.5 becomes 4. Infinity stops at the
    // largest int, as a plain cast of it would be undefined.
    for (const auto& [value, whole] : {std::pair(2.5f, 2), {3.5f, 4}, {-2.5f, -2}, {2.6f, 3}, {1 / 0.f, INT_MAX}})
        EXPECT_EQ(StatRef::WithConst(value).IntValue(), whole) << value;
}

TEST_F(EconomyGame, StatsRememberTheirValue)
{
    MutableValueStat& fed = MakeAsset<MutableValueStat>("STAT_Fed", R"({"defaultValue": 3})");
    StatRef reference;
    reference.statValue = &fed;
    // Reading has an effect: it writes the default of 3 into the model, which the next line finds
    // there.
    EXPECT_EQ(reference.Value(), 3);
    EXPECT_EQ(Model("Stats")["mutableValueStats"]["STAT_Fed"].ToValue<int>(), 3) << "the first look stores the default";
    fed.SetMutableValue(8);
    EXPECT_EQ(reference.IntValue(), 8);
    EXPECT_EQ(Model("Stats")["mutableValueStats"]["STAT_Fed"].ToValue<int>(), 8);
}

TEST_F(EconomyGame, AnUpgradeIsPaidAndStrengthensItsModifiers)
{
    MutableValueStat& level = MakeAsset<MutableValueStat>("STAT_Level");
    StatModifier& more =
        MakeAsset<StatModifier>("STATMOD_More", R"({"operation": "Add", "value": 10, "repeatByActiveCount": true})");
    StatUpgradeChain& chain = MakeAsset<StatUpgradeChain>(
        "Pantry", R"({"costs": [{"costs": [{"currencyCost": 100}]}, {"costs": [{"currencyCost": 200}]}]})");
    chain.backingStat = &level;
    chain.upgradedModifiers = {&more};
    // Initialize may run more than once. A second entry for the same modifier would make each
    // level count double.
    chain.Initialize();
    chain.Initialize();
    EXPECT_EQ(chain.Modifiers().size(), 1u);

    // 150 gold pays the first 100 and leaves 50, too little for the next 200. The displayed level
    // is one above the stored one, so it shows 2 after one upgrade.
    Do("SetGoldAction", {{"amount", 150}});
    chain.DoUpgrade(true);
    EXPECT_EQ(AppInterface::CurrencyManager->goldAmount(), 50);
    EXPECT_EQ(chain.DisplayedLevel(), 2);
    EXPECT_EQ(more.Modify(60), 70);

    chain.DoUpgrade(true);
    EXPECT_EQ(chain.DisplayedLevel(), 2) << "it can't be paid";
    // Without payment the level rises although the gold is lacking. Two costs mean two upgrades:
    // the modifier counts twice, 60 + 2 * 10 = 80, there is no further cost, and another call
    // changes nothing.
    chain.DoUpgrade(false);
    EXPECT_TRUE(chain.IsMaxLevel());
    EXPECT_FALSE(chain.CurrentCost());
    EXPECT_EQ(more.Modify(60), 80);
    chain.DoUpgrade(false);
    EXPECT_EQ(chain.CurrentLevel(), 2);
}

TEST_F(EconomyGame, CustomersMakeARareRewardLikelier)
{
    PlayerStatsManager& stats = *AppInterface::PlayerStatsManager;
    stats.customersFedStat = &MakeAsset<MutableValueStat>("STAT_CustomersFed");
    stats.customerRareRewardIncrease = StatRef::WithConst(0.01f);
    // Five meals without a rare reward add 0.01 each to the base of 0.05, which makes 10 percent.
    // The meal that brings one takes the chance back to 5.
    for (int i = 0; i < 5; ++i)
        stats.FedCustomerItem(28101, 31002, false);
    EXPECT_EQ(stats.CustomersFed(), 5);
    EXPECT_EQ(stats.GetCustomersFedItem(31002), 5);
    EXPECT_EQ(stats.GetTimesCustomerFedItem(28101, 31002), 5);
    EXPECT_EQ(stats.GetTimesCustomerFedItem(28102, 31002), 0);
    EXPECT_FLOAT_EQ(stats.PercentChanceForCustomerRareReward(StatRef::WithConst(0.05f)), 10);
    stats.FedCustomerItem(28101, 31002, true);
    EXPECT_FLOAT_EQ(stats.PercentChanceForCustomerRareReward(StatRef::WithConst(0.05f)), 5);
}

TEST_F(EconomyGame, ASpeedBoostEndsByItself)
{
    PlayerStatsManager& stats = *AppInterface::PlayerStatsManager;
    StatModifier& faster = MakeAsset<StatModifier>("STATMOD_Faster", R"({"operation": "Multiply", "value": 2})");
    stats.speedBoostStats = {&faster};
    stats.ActivateSpeedBoost();
    EXPECT_TRUE(stats.SpeedBoostActive());
    EXPECT_EQ(faster.Modify(1), 2);

    // The boost still holds at the full duration and ends in the second after. Its modifier must
    // go with it, so the value is 1 again.
    const int duration = int(stats.SpeedBoostTimeRemaining().TotalSeconds());
    EXPECT_GT(duration, 0);
    Wait(duration);
    EXPECT_TRUE(stats.SpeedBoostActive());
    Wait(1);
    EXPECT_FALSE(stats.SpeedBoostActive());
    EXPECT_EQ(faster.Modify(1), 1);
}

TEST_F(EconomyGame, ASpeedBoostKeepsItsLengthWhenTheClockIsPutRight)
{
    PlayerStatsManager& stats = *AppInterface::PlayerStatsManager;
    constexpr int ahead = 5 * 24 * 3600;
    Wait(ahead);
    // The boost is bought while the clock is five days ahead. If its end were kept as a fixed
    // moment, setting the clock back would make it five days longer.
    stats.ActivateSpeedBoost();
    stats.ActivateSpeedBoost();
    const double bought = stats.SpeedBoostTimeRemaining().TotalMinutes();
    Wait(-ahead);
    Wait(2);
    EXPECT_NEAR(stats.SpeedBoostTimeRemaining().TotalMinutes(), bought, 1);
}

TEST_F(EconomyGame, TheUpgradeButtonSellsTheNextLevel)
{
    Open(AppInterface::UIManager);
    Do("SetGoldAction", {{"amount", 250}});
    MakeAsset<MutableValueStat>("STAT_Shelves");
    // The chain must be registered before the row is read, since the template refers to it by its
    // path.
    StatUpgradeChain& chain = MakeAsset<StatUpgradeChain>(
        "Shelves", R"({"costs": [{"costs": [{"currencyCost": 200}]}, {"costs": [{"currencyCost": 300}]}]})");
    chain.backingStat = &Content::Asset<MutableValueStat>("Stats/STAT_Shelves");

    // Paths with "@./" point to the row's own children. Buy serves as button, image and text at
    // once, and Price holds both the cost's text and its icon.
    SceneObject& row = Instantiate(TemplateReader::Read("Tests/Upgrade", "Upgrade", Json::parse(R"({
        "components": [{ "UpgradeButton": {
            "upgradeChain": "@Stats/Shelves", "upgradeButton": "@./Buy", "upgradeButtonImage": "@./Buy",
            "upgradeButtonText": "@./Buy", "costText": "@./Price", "costIcon": "@./Price", "secondCostObject": "@./Second",
            "hideWhenNoUpgrade": "@./Price", "showWhenNoUpgrade": "@./Done" } }],
        "children": {
            "Buy": { "components": ["Panel", "Button", { "Label": { "style": "Button" } }] },
            "Price": { "components": ["Label", "Image"] }, "Second": {}, "Done": {} }})")));
    Engine::Step(0.1f);
    const Label& price = *row.FindChild("Price")->Find<Label>();
    EXPECT_EQ(price.text, "200");
    EXPECT_EQ(price.style, "Button");

    // 250 gold pays the first 200. The remaining 50 don't reach 300, so the price changes its
    // style and the second click buys nothing.
    row.FindChild("Buy")->Find<Button>()->Click();
    EXPECT_EQ(AppInterface::CurrencyManager->goldAmount(), 50);
    EXPECT_EQ(price.text, "300");
    EXPECT_EQ(price.style, "Disabled");
    row.FindChild("Buy")->Find<Button>()->Click();
    EXPECT_EQ(chain.CurrentLevel(), 1) << "it can't be paid";
    EXPECT_FALSE(row.FindChild("Done")->IsActive());

    // This level is reached without a click, so the button is told to refresh before its last
    // state is checked.
    chain.DoUpgrade(false);
    row.Find<UpgradeButton>()->Refresh();
    EXPECT_TRUE(row.FindChild("Done")->IsActive());
    EXPECT_FALSE(row.FindChild("Buy")->IsActive());
}

TEST_F(EconomyGame, AModelFollowsItsStatAsFarAsThereAreModels)
{
    Stats::MutableValueStat level;
    level.SetName("STAT_Level");
    SceneObject& house = SceneObject::Create("House");
    auto& looks = house.Add<SetModelFromStat>();
    looks.stat.statValue = &level;
    looks.models = {&SceneObject::Create("Hut"), &SceneObject::Create("Manor")};
    // One frame for the component to start. The loop below has no further frames, so the models
    // must change as soon as the stat does.
    Engine::Step(0.016f);
    // The value is the index of the model shown, held within the list: 7 shows the last of the two
    // and -1 the first.
    for (const auto& [value, isManor] : {std::pair(0, false), {1, true}, {7, true}, {-1, false}})
    {
        level.SetMutableValue(value);
        EXPECT_EQ(looks.models[0]->IsActive(), !isManor) << value;
        EXPECT_EQ(looks.models[1]->IsActive(), isManor) << value;
    }
}
