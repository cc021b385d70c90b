#include "app/KeptTown.h"
#include "engine/ui/Button.h"
#include "engine/ui/Label.h"
#include "items/ItemWindows.h"
#include "items/info/ObtainUseViewText.h"
#include "items/info/WayToItem.h"
#include "items/kinds/Consumable.h"
#include "items/kinds/Harvestable.h"
#include "items/rewards/MergeBonusManager.h"
#include "items/storage/ItemTransportManager.h"
#include "progression/compendium/CompendiumMenu.h"
#include "ui/menus/UIManager.h"
#include "ui/widgets/ScrollingLabelPanel.h"
#include "world/FirstPlaced.h"

/// What "Where is it?" and the collection's lines lead to.
class WayToItems : public KeptTown
{
protected:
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
    for (BaseItemScript* carrot : GameLevel::Current->Ground->GetItemsWithId(Kind("Carrot").uniqueId, true))
        carrot->DestroySelf(true, false);
    const BaseItemScript& full = Add("VegetableCart", {24, 21});
    AskFor("Corn");
    EXPECT_TRUE(full.attachedTappyHand) << "the other one still grows";

    const BaseItemScript& stray = Add("Potato", {24, 24});
    for (int x : {19, 20, 21})
        Add("Potato", {x, 19});
    EXPECT_NE(WayToItem::SourceHere(Kind("Corn")), &stray);
    AskFor("Corn");
    const std::string& advice = Scene::FindFirst<ScrollingLabelPanel>()->FindBelow<Label>()->text;
    EXPECT_THAT(advice, testing::StartsWith("Merge 3"));
    EXPECT_THAT(advice, testing::EndsWith(Kind("Corn").SpriteTag()));

    BaseItemScript& surf = Add("Surf", {24, 17});
    AskFor("KeyItemHull");
    EXPECT_TRUE(surf.attachedTappyHand) << "it washes up the flotsam that holds the ribs";

    Add("Skillet", {25, 20});
    AskFor("TomatoSoup");
    EXPECT_EQ(OpenWindow(), "SkilletWindow");
}

TEST_F(WayToItems, LeadToTheBarrelInWhichTheTruckBroughtIt)
{
    Found();
    BaseItemScript& bush = Add("BerryBush", {24, 18});
    for (const char* berry : {"Strawberry", "Strawberry"})
        AppInterface::ItemTransportManager->AddItemData(ItemData::Create(Kind(berry).uniqueId, {0, 0}, false));
    AppInterface::ItemTransportManager->LoadItems();
    BaseItemScript& barrel = *FirstPlaced<Consumable>(Kind("Barrel"), true)->BaseItem();
    AskFor("Berry");
    EXPECT_TRUE(bush.attachedTappyHand);
    AskFor("Strawberry");
    EXPECT_TRUE(barrel.attachedTappyHand);
}

TEST_F(WayToItems, AnOfferFloatsAwayFromWhatIsLookedFor)
{
    Found();
    Add("Dough", {24, 22});
    GameLevel::Current->MergeBonusManager->SpawnMergeBonusItem(Add("Flour", {23, 21}));
    game->Wait(0.1f);
    AskFor("Dough");
    game->Play("tap 640 360\nwait 0.5");
    EXPECT_EQ(OpenWindow(), "");
    EXPECT_EQ(InPantry("Dough"), 1);
}
