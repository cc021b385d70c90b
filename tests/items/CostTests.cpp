/*
 * Shows the price display for gold, items, energy and levels, and checks its text, colour and
 * button. Each test instantiates a display, populates it with a cost and then changes what the
 * player owns. The display is not told of the change; it catches up by itself in the frames that
 * Pass runs.
 */
#include "engine/content/Content.h"
#include "engine/content/TemplateReader.h"
#include "engine/ui/Button.h"
#include "engine/ui/Image.h"
#include "engine/ui/Label.h"
#include "items/Board.h"
#include "items/info/InteractionCostUI.h"
#include "items/storage/StoredItemManager.h"

/// The price above something, as the game shows it.
class Cost : public Board
{
protected:
    InteractionCostUI& Show() { return *Instantiate(Content::Template("UI/Items/Cost")).Find<InteractionCostUI>(); }
    // Looks at the part's own switch, not at its parents'. The part must exist under that name.
    static bool IsShown(const InteractionCostUI& cost, const char* part)
    {
        return cost.Object().FindChild(part)->IsActive();
    }
};

TEST_F(Cost, IsRedUntilThePlayerHasIt)
{
    InteractionCostUI& cost = Show();
    // The starting gold is short of 300, but by no more than the 100 collected below.
    cost.Populate({.costType = Purchasing::CostType::Gold, .currencyCost = 300, .skuCost = {}, .itemCost = {}}, 0);
    EXPECT_EQ(cost.energyText->text, "300");
    EXPECT_EQ(cost.energyText->color, (Color{1, 0, 0, 1}));
    EXPECT_FALSE(cost.interactButton->interactable);

    AppInterface::CurrencyManager->CollectEarnedGold(100);
    Pass(0.1f);
    EXPECT_NE(cost.energyText->color, (Color{1, 0, 0, 1}));
    EXPECT_TRUE(cost.interactButton->interactable);
}

TEST_F(Cost, FollowsThePantry)
{
    InteractionCostUI& cost = Show();
    // Lends the display the energy label for its item line, so the test has a label to read.
    cost.itemText = cost.energyText;
    cost.PopulateItem(Kind("Tomato"), 3, 0);
    // Only the stored number is coloured, red while short of the need and green once it is met.
    EXPECT_EQ(cost.itemText->text, "<color=#cc0000>0</color>/3");
    AppInterface::StoredItemManager->AddItemID(Kind("Tomato").uniqueId, 3);
    Pass(0.1f);
    EXPECT_EQ(cost.itemText->text, "<color=#47b200>3</color>/3");
}

TEST_F(Cost, ARequirementComesBeforeThePrice)
{
    InteractionCostUI& cost = Show();
    // An unmet level replaces the price and blocks the tap. A level of 0, as below, asks for
    // nothing, so the price stays hidden but tapping works.
    cost.PopulateEnergy(5, 2, 0, 0);
    EXPECT_TRUE(IsShown(cost, "Level"));
    EXPECT_FALSE(IsShown(cost, "Price"));
    EXPECT_FALSE(cost.Tappable);

    InteractionCostUI& free = Show();
    free.PopulateLevel(0);
    EXPECT_FALSE(IsShown(free, "Price"));
    EXPECT_TRUE(free.Tappable);
}

TEST_F(Cost, GetsItsOwnLooksBackWhenItCanBePaid)
{
    // Extends the repair display with text style swapping switched on and a background with two
    // sprites, so that both changes of look can be followed there and back.
    constexpr const char* file = R"({ "extends": "@UI/Items/RepairCost", "components": [{ "InteractionCostUI": {
      "disableTextMaterialSwapping": false, "background": "@./Back", "originalBgSprite": "Coin", "disabledBgSprite": "Lock" } }],
      "children": { "Back": { "components": ["Image"] } } })";
    auto& cost = *Instantiate(TemplateReader::Read("Tests/Cost", "Cost", Json::parse(file))).Find<InteractionCostUI>();
    cost.PopulateItem(Kind("Tomato"), 1, 0);
    EXPECT_EQ(cost.actionText->style, "Disabled");
    EXPECT_EQ(cost.background->Find<Image>()->sprite, cost.disabledBgSprite);
    AppInterface::StoredItemManager->AddItemID(Kind("Tomato").uniqueId, 1);
    Pass(0.1f);
    EXPECT_EQ(cost.actionText->style, "Readout");
    EXPECT_EQ(cost.background->Find<Image>()->sprite, cost.originalBgSprite);
}
