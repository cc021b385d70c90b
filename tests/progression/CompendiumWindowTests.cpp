/*
 * Opens the collection window on a test board and checks which tab and item it shows, how its
 * cells pay rewards and how trophies drive the ribbon bar and the "next ribbon" placeholder. A
 * test usually discovers items first, opens the window, lets time pass so that it settles, and
 * then reads the selected cell. Discoveries belong to the shared CompendiumManager, so what a test
 * discovers early also influences where the window opens later.
 */
#include "Purse.h"
#include "engine/content/Content.h"
#include "engine/content/TemplateReader.h"
#include "engine/scene/ObjectUniqueName.h"
#include "engine/ui/Image.h"
#include "engine/ui/Label.h"
#include "items/Board.h"
#include "items/info/CraftingItemView.h"
#include "kitchen/appliances/ApplianceScript.h"
#include "progression/compendium/CompendiumManager.h"
#include "progression/compendium/CompendiumMenu.h"
#include "progression/compendium/CompendiumRibbonsPage.h"
#include "progression/compendium/ItemCompendiumScript.h"
#include "progression/compendium/MergeChainViewCelebration.h"
#include "progression/compendium/TrophyViewModel.h"
#include "store/Reward.h"
#include "ui/widgets/TabbedView.h"

namespace
{
class CompendiumWindow : public Board
{
protected:
    // Reports the item straight to the manager, without placing anything on the board.
    static void Discover(const std::string& name) { AppInterface::CompendiumManager->GainedItem(Kind(name).uniqueId); }
    // Looks the cell up by its unique name on each call, so it follows the selection. It may be
    // called only once the window has selected something.
    static CraftingItemView& Selected()
    {
        return *Ref(ObjectUniqueName::GetObject("SelectedCompendiumItem"))->Find<CraftingItemView>();
    }
};
}

TEST_F(CompendiumWindow, OpensAtAWaitingRewardThatIsPaidOnce)
{
    Place("Skillet", {0, 0}); // it is among the appliances, too
    CompendiumMenu& window = *CompendiumMenu::Open(false);
    Pass(0.1f);
    // Placing the skillet discovered it, and its unclaimed reward decides the tab and the item
    // that the window opens at.
    EXPECT_EQ(window.itemCraftingTabView->CurrentTab(), 2);
    ASSERT_EQ(Selected().item.Get(), &Kind("Skillet"));
    const SceneObject& badge = *window.itemCraftingTabView->Object().FindChild("Tabs/Resources/Badge");
    EXPECT_TRUE(badge.IsActive());
    EXPECT_EQ(Selected().FindAbove<MergeChainView>()->progressText->text, "1 / 3");

    const int gold = Gold();
    // The first click pays 5 gold and puts out the badge. The second finds nothing left to pay and
    // opens the item's page instead, so the total stays at 5.
    Selected().ButtonClicked();
    EXPECT_FALSE(badge.IsActive());
    Selected().ButtonClicked();
    EXPECT_EQ(Gold(), gold + 5);
    EXPECT_TRUE(window.itemView->IsActive());
}

TEST_F(CompendiumWindow, WhatItsOpenerAsksForGoesBeforeAWaitingReward)
{
    // Leaves a reward waiting that would attract the window if its opener asked for nothing.
    Discover("Tomato");
    const ApplianceScript& skillet = *Place("Skillet", {0, 0}).Find<ApplianceScript>();
    // The request is made right after opening and before any time passes, so it is in place when
    // the window picks its first page.
    const auto opened = [](const std::function<void(CompendiumMenu&)>& ask) -> CompendiumMenu&
    {
        CompendiumMenu& window = *CompendiumMenu::Open(true);
        ask(window);
        Pass(0.1f);
        return window;
    };

    const CompendiumMenu& recipes = opened([&](CompendiumMenu& window) { window.RenderAppliance(skillet); });
    EXPECT_TRUE(recipes.recipesList->IsActiveInHierarchy());
    EXPECT_FALSE(recipes.recipesList->Children().empty());

    const CompendiumMenu& dish = opened([](CompendiumMenu& window) { window.ScrollToItem(Kind("TomatoSoup")); });
    EXPECT_TRUE(dish.itemView->IsActive());
    EXPECT_FALSE(dish.itemViewObtaining->Children().empty());

    opened([](CompendiumMenu& window) { window.ScrollToItem(Kind("Bouquet")); });
    ASSERT_EQ(Selected().item.Get(), &Kind("Bouquet"));
    const SceneObject& page = Selected().FindAbove<CompendiumPage>()->Object();
    // Being selected is not enough: the cell must also have been scrolled at least partly into the
    // visible page.
    EXPECT_TRUE(page.Rect()->OnScreen().Overlaps(Selected().Object().Rect()->OnScreen()));
}

TEST_F(CompendiumWindow, TheRibbonBarRunsFromTheFirstCellToTheLast)
{
    // Opens the window afresh for each measurement and waits for the layout, since the bar takes
    // its width from the row of cells, less 152.
    const auto fill = []
    {
        CompendiumMenu& window = *CompendiumMenu::Open(false);
        window.RenderRibbons();
        Pass(0.5f);
        const auto& page = *window.FindBelow<CompendiumRibbonsPage>();
        EXPECT_EQ(page.progressDividerParent->Children().size(), 1u);
        EXPECT_EQ(page.progressFill->Object().Rect()->Size().x, page.itemViewsParent->Rect()->Size().x - 152);
        return page.progressFill->fillAmount;
    };
    EXPECT_EQ(fill(), 0);
    Discover("RibbonTrophy");
    // The first trophy lies a little before the middle of the row, hence the tolerance; the last
    // one fills the bar.
    EXPECT_NEAR(fill(), 0.4f, 0.05f);
    Discover("RibbonCrown");
    EXPECT_NEAR(fill(), 1, 0.01f);
}

TEST_F(CompendiumWindow, ThePlainCellAlsoPaysTheItemsOwnGold)
{
    SceneObject& object = SceneObject::Create("Cell");
    auto& cell = object.Add<ItemCompendiumScript>();
    cell.Name = &object.Add<Label>();
    cell.Image = &object.Add<Image>();
    int clicks = 0;
    const Subscription counting = cell.ItemClicked.Add([&](BaseItemScript&) { ++clicks; });
    const int gold = Gold();

    cell.Initialize(Kind("Fountain"));
    // Clicking an undiscovered item pays nothing, and its name stays hidden.
    cell.OnClick();
    EXPECT_EQ(cell.Name->text, "???");
    Discover("Fountain");
    cell.OnClick();
    cell.OnClick();
    // Two clicks follow the discovery but the gold comes once: the item's own amount plus the
    // usual 5. Of all three clicks only one is passed on to ItemClicked.
    EXPECT_EQ(Gold(), gold + Kind("Fountain").dustGainedOnDiscovery + 5);
    EXPECT_EQ(cell.Name->text, "Fountain");
    // The name was replaced without another Initialize, so the cell follows discoveries by itself.
    EXPECT_EQ(clicks, 1);
}

TEST_F(CompendiumWindow, AButtonLeadsToItsItem)
{
    // The tomato is discovered as well, so that a second reward competes with the item the button
    // asks for.
    Discover("Tomato");
    Discover("Hen");
    // Describes the button as a template file would, with the item given as a reference, so
    // reading the component's field is tested along with its action.
    const char* file = R"({ "components": [{ "ShowItemInCompendiumAction": { "itemToFind": "@Items/Hen" } }] })";
    SceneObject& button = Instantiate(TemplateReader::Read("Tests/Button", "Button", Json::parse(file)));
    CallByName(*button.Components().back(), "Activate");
    Pass(0.1f);
    EXPECT_EQ(Selected().item.Get(), &Kind("Hen"));
}

TEST_F(CompendiumWindow, AChainPlacedByHandHasAnArrowBetweenEachTwoItems)
{
    // The chain needs only its first item; the row works out the others from it.
    auto& chain = SceneObject::Create("Hens").Add<CompendiumMergeChain>();
    chain.rootBaseItem = &Kind("Chick");
    auto& row = SceneObject::Create("Row").Add<MergeChainViewCelebration>();
    row.itemViewPrefab = Content::Template("Collection/ChainCell").Find<CraftingItemView>();
    row.arrowPrefab = &Content::Template("Collection/ChainArrow");
    row.itemViewParent = &row.Object();
    row.progressText = &SceneObject::Create("Progress").Add<Label>();
    Discover("Hen");

    row.Populate(chain);
    // Three items and the two arrows between them make five children. Only the Hen was discovered,
    // hence 1 of 3.
    EXPECT_EQ(row.Object().Children().size(), 5u);
    EXPECT_EQ(row.progressText->text, "1 / 3");
}

using Ribbons = Board;

TEST_F(Ribbons, TheWayToTheNextTrophyEndsBeforeIt)
{
    const TrophyViewModel& trophies = *TrophyViewModel::Instance();
    // The chain lists the steps still to be merged and leaves out the trophy itself. With both
    // trophies won there is no further goal, so it is empty.
    EXPECT_EQ(trophies.CurrentTrophyMergeChain(), (MergeChain{&Kind("Ribbon"), &Kind("RibbonMedal")}));
    AppInterface::CompendiumManager->BulkGainedItems({Kind("RibbonTrophy").uniqueId, Kind("RibbonCrown").uniqueId});
    EXPECT_TRUE(trophies.CurrentTrophyMergeChain().empty());
    EXPECT_EQ(trophies.MaxUnlockedTrophy().Get(), &Kind("RibbonCrown"));
}

TEST_F(Ribbons, APrizeOfTheNextOneIsNothingOnceAllTrophiesAreWon)
{
    // Asks for two of the placeholder, which turns into Ribbon while a trophy is still to be won.
    const auto grant = [] { Purchasing::Reward::SpawnItem(Kind("NextRibbon"), 2, {}, false, false, false); };
    grant();
    EXPECT_EQ(Count("Ribbon"), 2);
    AppInterface::CompendiumManager->BulkGainedItems({Kind("RibbonTrophy").uniqueId, Kind("RibbonCrown").uniqueId});
    grant();
    // The second grant resolves to no item and must add nothing, so the two ribbons from before
    // are all there is on the board.
    EXPECT_EQ(Everything(), 2);
}
