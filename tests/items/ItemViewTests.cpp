/*
 * Checks the interface pieces that show items: the delete popup, the lines telling how to obtain
 * things, tooltips, discovery cells, showcases and stock counts. The fixture instantiates them
 * from the game's templates under the real interface parent. Where a component is added in code
 * instead, it borrows labels and images from a ready-made cell. Views that follow the stock or a
 * property refresh in later frames, hence the short Pass calls before their texts are read.
 */
#include "engine/content/Content.h"
#include "engine/ui/Button.h"
#include "engine/ui/Image.h"
#include "engine/ui/Label.h"
#include "engine/ui/TextField.h"
#include "items/Board.h"
#include "items/info/ItemShowcaseNode.h"
#include "items/info/ItemTooltip.h"
#include "items/info/ObtainUseViewText.h"
#include "items/info/ObtainingViewCodeless.h"
#include "items/info/ShowcaseNode.h"
#include "items/info/UnlockableItemView.h"
#include "items/storage/ItemStorageCategory.h"
#include "items/storage/StoredItemManager.h"
#include "items/storage/windows/StoredItemDeletePopup.h"
#include "items/storage/windows/StoredItemQuantityView.h"
#include "ui/menus/UIManager.h"
#include "ui/windows/QuestionWindow.h"

namespace
{
class ItemViewTest : public Board
{
protected:
    template<class View>
    static View& Make(const std::string& path)
    {
        // The template must contain a View, since the result of Find is dereferenced unchecked.
        return *Instantiate(Content::Template(path), AppInterface::UIManager->screenSpaceItemUIParent).Find<View>();
    }
    static std::string Tag(const std::string& name) { return Kind(name).SpriteTag(); }
};
}

TEST_F(ItemViewTest, TheNumberToThrowAwayStaysWithinWhatIsStored)
{
    AppInterface::StoredItemManager->AddItemID(Kind("Egg").uniqueId, 5);
    auto& popup = Make<StoredItemDeletePopup>("UI/Items/ThrowAway");
    popup.Populate(Kind("Egg"));
    // With 5 eggs stored, numbers are clamped to 1 to 5. Text that isn't wholly a number, or is
    // too large to be read as one, counts as 1. The row with 3 has to stay last, because the
    // deletion below uses it.
    const std::pair<const char*, int> cases[] = {{"9", 5}, {"0", 1}, {"2x", 1}, {"", 1}, {"99999999999", 1}, {"3", 3}};
    for (const auto& [typed, number] : cases)
    {
        popup.numberField->SetText(typed);
        // The number is taken over on submit, so the event is raised by hand after the text is
        // set.
        popup.numberField->onSubmit.Raise();
        EXPECT_EQ(popup.NumberSelected(), number) << typed;
        EXPECT_EQ(popup.buttonInc->interactable, number < 5);
        EXPECT_EQ(popup.buttonDec->interactable, number > 1);
    }
    // Confirming only opens a question, and the eggs stay at 5. Yes then removes the 3 selected
    // last, which leaves 2.
    popup.buttonConfirm->Click();
    Pass(0.1f);
    EXPECT_EQ(Kind("Egg").StoredQuantity(), 5);
    AppInterface::UIManager->GetMenuOfType<QuestionWindow>()->yesButton->Click();
    EXPECT_EQ(Kind("Egg").StoredQuantity(), 2);
}

TEST_F(ItemViewTest, LinesTellEveryWayToAnItem)
{
    auto& line = Make<ObtainUseViewText>("UI/Items/ObtainLine");
    line.PopulateMerge(Kind("TomatoBasket"), nullptr);
    EXPECT_EQ(line.text->text, "Merge " + Tag("TomatoBasket") + line.arrowTag + Tag("Greenhouse"));
    line.PopulateConsume(Kind("Tree"), nullptr); // it drops two twigs
    // An item that drops more than once is named once.
    EXPECT_EQ(line.text->text, "Clear to get " + Tag("Twig"));
    line.PopulateConsume(Kind("Flotsam"), nullptr); // placeholders only
    EXPECT_EQ(line.text->text, "Open to get a surprise");
    // A surprise has no single item to lead to, so next stays with the source.
    EXPECT_EQ(line.next, &Kind("Flotsam"));

    auto& list = SceneObject::Create("List").Add<ObtainingViewCodeless>();
    // The line made above serves as the template for the list's own lines.
    list.itemViewObtainUseTemplate = &line;
    list.itemProperty = PropertyRef(&Kind("Tomato"), "");
    Pass(0.1f);
    const auto lines = list.Object().FindAllBelow<ObtainUseViewText>();
    // More lines may follow these two; what is fixed is that merging comes before harvesting.
    ASSERT_GE(lines.size(), 2);
    EXPECT_EQ(lines[0]->text->text, "Merge " + Tag("TomatoSprout") + line.arrowTag + Tag("Tomato"));
    EXPECT_EQ(lines[1]->text->text, "Harvest from " + Tag("Greenhouse"));
}

TEST_F(ItemViewTest, ATooltipHasAnOrBetweenItsEntries)
{
    for (const auto& [name, entries] : {std::pair{"Gorm", 0}, {"Cabin", 1}, {"Bread", 1}, {"Flour", 2}})
    {
        auto& tooltip = Make<ItemTooltip>("UI/Items/Tooltip");
        EXPECT_EQ(tooltip.PopulateObtaining(Kind(name)), entries) << name;
        // Entries have a separator between each two, which makes 2n - 1 children: 3 for Flour's
        // two entries. Without entries the formula gives -1, so it is held at 0.
        EXPECT_EQ(std::ssize(tooltip.itemViewParent->Children()), std::max(0, 2 * entries - 1));
    }
}

TEST_F(ItemViewTest, ADiscoveryStaysASecretUntilItsRewardIsTakenOnce)
{
    SceneObject& object = SceneObject::Create("Cell");
    auto& cell = object.Add<UnlockableItemView>();
    const auto& parts = Make<CraftingItemView>("UI/Items/StoredCell");
    cell.image = parts.image;
    cell.nameText = parts.nameText;
    // Puts a Tomato on the board first, so that there is a discovery to reward.
    Place("Tomato", {0, 0});
    cell.Populate(&Kind("Tomato"), 1, true, false);
    // Until the click the label ends in a question mark instead of giving the name.
    EXPECT_TRUE(cell.nameText->text.ends_with("?</size>"));
    const int gold = AppInterface::CurrencyManager->goldAmount();
    cell.ButtonClicked();
    // The second click must not pay again: the gold rises by 5 in all.
    cell.ButtonClicked();
    EXPECT_EQ(cell.nameText->text, "Tomato");
    EXPECT_EQ(AppInterface::CurrencyManager->goldAmount(), gold + 5);
}

TEST_F(ItemViewTest, AShowcaseIsDrawnAnewOnlyForAnotherItemOrSize)
{
    auto& showcase = Make<ItemShowcaseNode>("UI/Items/Showcase");
    const ShowcaseNode& node = *showcase.showcaseNode;
    // Shows the item, gives the node time to draw and returns the texture. Comparing the textures
    // tells whether it was drawn anew.
    const auto pictureOf = [&](const char* name)
    {
        showcase.SetShownItem(&Kind(name));
        Pass(0.2f);
        return node.RenderTexture();
    };
    const TexturePtr hen = pictureOf("Hen");
    ASSERT_TRUE(hen);
    EXPECT_EQ(pictureOf("Hen"), hen);
    EXPECT_NE(pictureOf("Cow"), hen);
    // The hen's model must have made way for the cow's.
    EXPECT_EQ(node.showcaseRoot->Children().size(), 1);
    // The same cow in a smaller frame gets a narrower texture, so a change of size alone causes a
    // new drawing.
    node.Object().Rect()->SetSize({100, 100});
    EXPECT_LT(pictureOf("Cow")->Width(), hen->Width());
}

TEST_F(ItemViewTest, ACountFollowsThePantryAgainstItsRoomOrANeed)
{
    auto& view = SceneObject::Create("Cell").Add<StoredItemQuantityView>();
    const auto& parts = Make<CraftingItemView>("UI/Items/StoredCell");
    // One image plays both parts, as only the fill amount is checked.
    view.quantityFillBar = view.image = parts.image;
    view.text = parts.text;
    view.PopulateFromStorage(Kind("Egg"), true, true);
    AppInterface::StoredItemManager->AddItemID(Kind("Egg").uniqueId, 3);
    Pass(0.1f);
    // Without an override the count is set against the most that the egg's storage category holds.
    EXPECT_EQ(view.text->text, fmt::format("3/{}", Kind("Egg").storageCategory->MaxStored()));
    // The override is picked up by the next frames without populating again. 3 of 4 needed fills
    // the bar to 0.75.
    view.shouldOverrideNeededQuantity = true;
    view.neededQuantityOverride = 4;
    Pass(0.1f);
    EXPECT_EQ(view.text->text, "3/4");
    EXPECT_FLOAT_EQ(view.quantityFillBar->fillAmount, 0.75f);
}
