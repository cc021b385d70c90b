/*
 * Plays the search for a missing item in a running town and checks where it leads. AskFor goes
 * through the real window and its button; the outcome is then read from a hand attached to an
 * item, a drag hand between pieces, an open window or a page of the collection. The tests share
 * the driven game and its town, and within a test later searches depend on what earlier steps
 * placed, harvested or destroyed. Waits between steps give windows, camera and hands time to
 * settle before they are looked up.
 */
#include "app/KeptTown.h"
#include "engine/platform/Screen.h"
#include "engine/ui/Button.h"
#include "engine/ui/Label.h"
#include "engine/ui/UiRect.h"
#include "engine/view/Camera.h"
#include "hud/overlays/UIScript.h"
#include "items/ItemWindows.h"
#include "items/info/InteractionCostUI.h"
#include "items/info/ItemTooltip.h"
#include "items/info/ObtainUseViewText.h"
#include "items/info/WayToItem.h"
#include "items/kinds/Consumable.h"
#include "items/kinds/Harvestable.h"
#include "items/rewards/MergeBonusManager.h"
#include "items/storage/ItemTransportManager.h"
#include "items/storage/windows/StoredItemQuantityView.h"
#include "kitchen/appliances/ApplianceScript.h"
#include "kitchen/appliances/cards/CraftingRecipeView.h"
#include "kitchen/appliances/menu/ApplianceMenu.h"
#include "kitchen/customers/daily/DailyOrderRecipe.h"
#include "progression/compendium/CompendiumMenu.h"
#include "quests/hints/DragHand.h"
#include "ui/menus/UIManager.h"
#include "ui/widgets/ScrollingLabelPanel.h"
#include "world/FirstPlaced.h"

/// What "Where is it?" and the collection's lines lead to.
class WayToItems : public KeptTown
{
protected:
    // Closes whatever an earlier search left open first, so that the tap on the button reaches the
    // new window. The last wait lets the search finish, so callers can check its result at once.
    void AskFor(const std::string& item)
    {
        Gallery::CloseWindows(*game);
        ShowMissingItemWindow(Kind(item));
        game->Play("wait 0.5\ntap \"Where is it?\"\nwait 1.5");
    }
    static BaseItemScript& Add(const std::string& item, glm::ivec2 cell)
    {
        return *GameLevel::Current->Ground->AddItem(Kind(item).uniqueId, cell);
    }
    // Gives an empty string both when no menu is open and when the one found is an overlay, so
    // comparing with "" means that nothing covers the town.
    static std::string OpenWindow()
    {
        const DefaultMenu* window = AppInterface::UIManager->GetMenuOfType<DefaultMenu>();
        return window && !window->IsOverlay() ? window->Name() : "";
    }
};

TEST_F(WayToItems, LeadToWhatStandsInTown)
{
    Found();
    AskFor("Corn");
    auto* collection = AppInterface::UIManager->GetMenuOfType<CompendiumMenu>();
    ASSERT_TRUE(collection) << "nobody grows any";
    const auto follow = [&](SceneObject& list)
    {
        list.FindBelow<ObtainUseViewText>()->Find<Button>()->Click();
        game->Wait(0.5f);
    };
    // Each page is checked before its first line is followed, so the chain runs Corn, Potato,
    // Carrot, Vegetable cart.
    for (const char* page : {"Corn", "Potato", "Carrot", "Vegetable cart"})
    {
        EXPECT_EQ(collection->itemTitle->text, page);
        follow(*collection->itemViewObtaining);
    }

    BaseItemScript& cart = Add("VegetableCart", {24, 18});
    AskFor("Corn");
    EXPECT_TRUE(cart.attachedTappyHand);
    EXPECT_EQ(OpenWindow(), "");

    while (cart.Find<Harvestable>()->ChargesReadyToCollect() > 0)
        cart.Find<Harvestable>()->DidTapItemUi();
    // The harvested carrots have to go as well, since they belong to the chain that leads to Corn
    // and could be pointed at instead of the second cart.
    for (BaseItemScript* carrot : GameLevel::Current->Ground->GetItemsWithId(Kind("Carrot").uniqueId, true))
        carrot->DestroySelf(true, false);
    const BaseItemScript& full = Add("VegetableCart", {24, 21});
    AskFor("Corn");
    EXPECT_TRUE(full.attachedTappyHand) << "the other one still grows";

    const BaseItemScript& stray = Add("Potato", {24, 24});
    // Three potatoes side by side can be merged into Corn, while the stray one lies apart. The
    // search has to pick the group and show a drag, not a tap.
    for (int x : {19, 20, 21})
        Add("Potato", {x, 19});
    EXPECT_NE(WayToItem::SourceHere(Kind("Corn")), &stray);
    AskFor("Corn");
    const std::string& advice = Scene::FindFirst<ScrollingLabelPanel>()->FindBelow<Label>()->text;
    EXPECT_THAT(advice, testing::StartsWith("Merge 3"));
    EXPECT_THAT(advice, testing::EndsWith(Kind("Corn").SpriteTag()));
    EXPECT_TRUE(Scene::FindFirst<DragHand>()) << "a tap would put it into the pantry";
    EXPECT_FALSE(stray.attachedTappyHand);
    game->Play("drag Potato Potato#2\nwait 0.5");
    EXPECT_FALSE(Scene::FindFirst<DragHand>());
    for (int x : {19, 20, 21})
        Add("Coin", {x, 21});
    AskFor("CoinPurse");
    EXPECT_TRUE(Scene::FindFirst<DragHand>()) << "a tap would spend it";

    BaseItemScript& surf = Add("Surf", {24, 17});
    AskFor("KeyItemHull");
    EXPECT_TRUE(surf.attachedTappyHand) << "it washes up the flotsam that holds the ribs";

    Add("Skillet", {25, 20});
    AskFor("TomatoSoup");
    EXPECT_EQ(OpenWindow(), "SkilletWindow");
}

TEST_F(WayToItems, ShowBothDragsOfPiecesThatLieApart)
{
    Found();
    for (const glm::ivec2 cell : {glm::ivec2(18, 19), {22, 21}, {25, 18}})
        Add("Coin", cell);
    AskFor("CoinPurse");
    // The first drag only brings two coins together and yields no purse; the second adds the third
    // coin and yields one. The hand is looked up again in each round because it shows a new drag.
    for (int purses : {0, 1})
    {
        const auto* hand = Scene::FindFirst<DragHand>();
        ASSERT_TRUE(hand);
        const auto pixel = [](const glm::vec3& point)
        {
            const glm::vec2 fromBelow = Camera::Main()->WorldToScreen(point + glm::vec3(0, 0.3f, 0));
            // The camera counts y from the bottom and Drag from the top. On a screen 720 high, y =
            // 100 becomes 720 - 1 - 100 = 619.
            return glm::vec2(fromBelow.x, Screen::Size().y - 1 - fromBelow.y);
        };
        game->Drag(pixel(hand->FindAbove<BaseItemScript>()->GetPosition()), pixel(hand->Destination()));
        game->Wait(2);
        EXPECT_EQ(OnBoard("CoinPurse"), purses);
    }
    EXPECT_FALSE(Scene::FindFirst<DragHand>());
}

TEST_F(WayToItems, LeaveWhatAdornsAPlinthInItsPlace)
{
    Found();
    for (const glm::ivec2 cell : {glm::ivec2(17, 24), {22, 18}, {23, 18}})
        Add("Bouquet", cell);
    game->Wait(0.1f);
    ASSERT_EQ(OnBoard("Bouquet"), 3);
    EXPECT_FALSE(WayToItem::ShowPieces(Kind("Fountain")));
    // With this one, three lie in a row at x = 22, 23 and 24. Before it there were three bouquets
    // too, but the one at {17, 24} did not count as a piece to merge.
    Add("Bouquet", {24, 18});
    EXPECT_TRUE(WayToItem::ShowPieces(Kind("Fountain")));
}

TEST_F(WayToItems, LeadFromAChainToTheStageThatIsTapped)
{
    Found();
    CompendiumMenu& collection = *CompendiumMenu::Open(false);
    for (const char* stage : {"Spoon", "Knife"})
    {
        SCOPED_TRACE(stage);
        // Rendered anew for each stage, because the tap of the round before has turned to another
        // page.
        collection.RenderItem(Kind("Skillet"));
        game->Wait(1);
        const Label& line = *collection.itemViewObtaining->FindBelow<ObtainUseViewText>()->text;
        const UiRect::Area area = line.Object().Rect()->OnScreen();
        glm::vec2 pixel = area.corner + area.size / 2.f;
        // Walks along the middle of the line until the stage's icon is under the pixel. The
        // position stays at the icon's left edge, or at the line's right end if the icon is not
        // found.
        for (pixel.x = area.corner.x; pixel.x < area.corner.x + area.size.x; ++pixel.x)
            if (line.SpriteAt(pixel) == Kind(stage).SpriteAtlasName())
                break;
        // A quarter of the line's height further right puts the tap inside the icon instead of on
        // its edge. The y is turned round because the tap counts from the top.
        game->Tap({pixel.x + area.size.y / 4, Screen::Size().y - pixel.y});
        game->Wait(0.5f);
        EXPECT_EQ(collection.itemTitle->text, Kind(stage).displayName);
    }
}

TEST_F(WayToItems, LeadFromARecipesIngredientToOneThatLiesThere)
{
    Found();
    auto& skillet = *Add("Skillet", {24, 18}).Find<ApplianceScript>();
    skillet.DidTapItemUi();
    Add("Tomato", {21, 19});
    game->Wait(1);
    const CraftingRecipeView& card = *dynamic_cast<ApplianceMenu&>(*skillet.CreatedMenu()).CardOf("TomatoSoup");
    card.ingredientsParent->FindBelow<CraftingItemView>()->ButtonClicked();
    game->Wait(0.5f);
    Scene::FindFirst<ItemTooltip>()->FindBelow<Button>()->Click();
    game->Wait(1.5f);
    EXPECT_EQ(OpenWindow(), "");
    // The hand hangs below the item it points at, so looking upwards from it tells which item was
    // chosen.
    EXPECT_EQ(Scene::FindFirst<TappyHand>()->FindAbove<BaseItemScript>()->Name(), "Tomato");
}

TEST_F(WayToItems, LeadToTheBarrelInWhichTheTruckBroughtIt)
{
    Found();
    BaseItemScript& bush = Add("BerryBush", {24, 18});
    for (const char* berry : {"Strawberry", "Strawberry"})
        AppInterface::ItemTransportManager->AddItemData(ItemData::Create(Kind(berry).uniqueId, {0, 0}, false));
    AppInterface::ItemTransportManager->LoadItems();
    // Looked up after the load has been set down, since the barrel arrives with it.
    BaseItemScript& barrel = *FirstPlaced<Consumable>(Kind("Barrel"), true)->BaseItem();
    AskFor("Berry");
    // The bush answers for Berry although the barrel is there too; only the Strawberry leads to
    // the barrel.
    EXPECT_TRUE(bush.attachedTappyHand);
    AskFor("Strawberry");
    EXPECT_TRUE(barrel.attachedTappyHand);
}

TEST_F(WayToItems, LeadToWhatIsSeenAndTakesTheTap)
{
    Found();
    BaseItemScript& fence = Add("BrokenFence", {22, 17});
    // Held by Ref because both milks leave the board during the test, one destroyed and one tapped
    // into the pantry.
    const Ref<BaseItemScript> hidden = &Add("Milk", {22, 18});
    const Ref<BaseItemScript> open = &Add("Milk", {23, 18});
    game->Wait(0.5f);
    const InteractionCostUI& price = *fence.UI()->CostUIInstance();
    AskFor("Milk");
    EXPECT_TRUE(open->attachedTappyHand);
    open->DestroySelf(true, false);

    // With the open one gone, the milk behind the fence's price is the only choice. The price
    // hides while the hand points there, so the tap reaches the milk, and it returns afterwards.
    AskFor("Milk");
    EXPECT_TRUE(hidden->attachedTappyHand);
    EXPECT_FALSE(price.IsVisible());
    game->Play("tap Milk\nwait 0.2");
    EXPECT_EQ(InPantry("Milk"), 1);
    EXPECT_TRUE(price.IsVisible());

    const Ref<BaseItemScript> wheat = &Add("Wheat", {20, 19});
    game->Play("wait 1\ntap BrokenFence\nwait 0.5");
    const ScrollingLabelPanel* message = Scene::FindFirst<ScrollingLabelPanel>();
    ASSERT_TRUE(message && message->button->Object().IsActive());
    game->Tap(DrivenGame::PlaceOf(message->label->text));
    game->Wait(1);
    EXPECT_TRUE(wheat->attachedTappyHand);
}

TEST_F(WayToItems, LeadFromADailyOrderToWhatItLacks)
{
    Found();
    Add("Stall", {24, 18});
    game->Play("look Stall\nwait 0.5\ntap Stall\nwait 1");
    const auto cards = Scene::FindAll<DailyOrderRecipe>();
    ASSERT_FALSE(cards.empty());
    StoredItemQuantityView& lacking = *cards.back()->itemQuantityView;
    // What the order lacks is known only at run time, so the kind to place is read from the card
    // itself.
    const BaseItemScript& lying = Add(lacking.item->Object().Name(), {20, 19});
    lacking.button->Click();
    game->Play("wait 0.5\ntap \"Where is it?\"\nwait 1.5");
    EXPECT_TRUE(lying.attachedTappyHand);
}

TEST_F(WayToItems, AnOfferFloatsAwayFromWhatIsLookedFor)
{
    Found();
    Add("Dough", {24, 22});
    GameLevel::Current->MergeBonusManager->SpawnMergeBonusItem(Add("Flour", {23, 21}));
    game->Wait(0.1f);
    AskFor("Dough");
    // Taps the spot the search has brought the Dough to. Had the merge offer still floated there,
    // it would have taken the tap, and the Dough would not have reached the pantry.
    game->Play("tap 640 360\nwait 0.5");
    EXPECT_EQ(OpenWindow(), "");
    EXPECT_EQ(InPantry("Dough"), 1);
}
