/*
 * Checks the appliance windows in two forms: the ordinary menu, whose cards are reached through
 * CardOf, and a window described in JSON whose lists, labels and buttons are bound to properties
 * of the appliance. An appliance is installed, the pantry stocked and the window opened; then
 * cards or buttons are pressed, and the appliance, the alerts or the pointer are checked. A window
 * template must be in place before the appliance opens its menu. Recipes made with Invent must
 * exist before the appliance that offers them is installed. Changes to stock, level or unlocks in
 * the middle of a test show whether the views follow.
 */
#include "engine/content/Content.h"
#include "engine/content/TemplateReader.h"
#include "engine/ui/Button.h"
#include "engine/ui/Label.h"
#include "hud/overlays/ProgressTimerUI.h"
#include "hud/overlays/UIScript.h"
#include "items/info/CraftingItemView.h"
#include "kitchen/Kitchen.h"
#include "kitchen/appliances/ApplianceRecipe.h"
#include "kitchen/appliances/cards/CraftingRecipeView.h"
#include "kitchen/appliances/menu/ApplianceMenu.h"
#include "kitchen/appliances/menu/ApplianceViewCodeless.h"
#include "kitchen/customers/NPCTrader.h"
#include "kitchen/recipes/RecipeUnlockManager.h"
#include "progression/stats/MutableValueStat.h"
#include "ui/menus/UIManager.h"
#include "ui/widgets/TabbedView.h"
#include "ui/windows/EmptyBlockingWindow.h"

namespace
{
/// Two lists that choose, and under each the chosen recipe with its button.
constexpr const char* boundWindow = R"json({
  "components": [
    "DefaultMenu",
    { "ApplianceViewCodeless": { "property": "manual ApplianceScript", "tabView": "@.", "usesRecipeSelection": true,
                                 "mainRecipeView": "@./Normal/Chosen", "mainSignatureRecipeView": "@./Signature/Chosen" } },
    { "TabbedView": { "tabs": ["@./Normal", "@./Signature"] } }
  ],
  "children": {
    "Entry": { "active": false, "children": { "Row": {
      "components": [{ "GenericView": { "property": "manual ApplianceRecipe" } }],
      "children": { "Choose": { "components": [{ "SelectApplianceDishButtonAction": { "valueProperty": "parent ApplianceRecipe" } },
                                               { "Button": { "onClick": ["@. SelectDish"] } }] } }
    } } },
    "Normal": { "children": {
      "List": { "components": [{ "ListView": { "property": "parent ApplianceScript.NormalRecipes", "viewPrefab": "@/Entry/Row",
                                               "selectedValueProperty": "parent ApplianceScript.SelectedRecipe" } }] },
      "Chosen": { "components": [{ "GenericView": { "property": "parent ApplianceScript.SelectedRecipe" } }], "children": {
        "Name": { "components": ["Label", { "TextView": { "properties": ["parent ApplianceRecipe.LocalizedName"] } }] },
        "Cook": { "components": [{ "CraftButtonAction": { "applianceRecipeProperty": "parent ApplianceRecipe" } },
                                 { "Button": { "onClick": ["@. Activate"] } }] }
      } }
    } },
    "Signature": { "children": {
      "List": { "components": [{ "ListView": { "property": "parent ApplianceScript.SignatureRecipes", "viewPrefab": "@/Entry/Row",
                                               "selectedValueProperty": "parent ApplianceScript.SelectedSignatureRecipe" } }] },
      "Chosen": { "components": [{ "GenericView": { "property": "parent ApplianceScript.SelectedSignatureRecipe" } }],
                  "children": { "Cook": { "components": ["Button"] } } }
    } }
  }
})json";

// Adds window helpers to the kitchen fixture. Bound windows have no ApplianceMenu, so their tests
// go through CreatedMenu and child paths instead of MenuOf.
struct ApplianceWindow : Kitchen
{
    ApplianceWindow()
    {
        // Tests recognise a highlighted button by its child named MapPointer, which is made from
        // this prefab. The cast is needed because templates are handed out const while the field
        // takes a mutable pointer.
        AppInterface::UIManager->uiPointerPrefab = const_cast<SceneObject*>(&Content::Template("UI/MapPointer"));
    }

    // Opens the menu the way a player does, by a tap, so the appliance should be idle. The cast to
    // a reference throws if the window is of another type, which ends the test there instead of
    // passing on a null.
    static ApplianceMenu& MenuOf(ApplianceScript& appliance)
    {
        appliance.DidTapItemUi();
        return dynamic_cast<ApplianceMenu&>(*appliance.CreatedMenu());
    }

    // Gives the JSON window to this one placed appliance; its kind and others of that kind keep
    // their own.
    ApplianceScript& InstallBound(const std::string& name)
    {
        ApplianceScript& appliance = Install(name);
        appliance.menuTemplate =
            TemplateReader::Read("Tests/Bound", "Bound", Json::parse(boundWindow)).Find<DefaultMenu>();
        return appliance;
    }
};
}

TEST_F(ApplianceWindow, CardsTellWhatCanBeCookedAndWhyNot)
{
    ReachLevel(2);
    Store("Tomato", 3);
    Store("Egg");
    Store("Potato", 2);
    ApplianceScript& skillet = Install("Skillet");
    const ApplianceMenu& menu = MenuOf(skillet);
    // The first ingredient is written as owned/needed: three tomatoes for a soup of two give
    // "3/2". Pancakes have their egg, "1/1", and still cannot be cooked because the flour is
    // missing. Fries have enough potatoes, "2/2", and are held back by the level alone.
    struct
    {
        const char *recipe, *lock, *firstIngredient;
        bool canCook;
    } const cases[] = {{"TomatoSoup", "", "3/2", true},
                       {"Pancakes", "", "1/1", false},
                       {"Omelette", "Find Ingredients to Unlock!", "1/2", false},
                       {"Fries", "Unlocks at Level 3", "2/2", false}};
    for (const auto& [recipe, lock, firstIngredient, canCook] : cases)
    {
        SCOPED_TRACE(recipe);
        const CraftingRecipeView& card = *menu.CardOf(recipe);
        EXPECT_EQ(card.craftButton->interactable, canCook);
        // The text counts only while the locked part is shown, so a card without a lock compares
        // as an empty string.
        EXPECT_EQ(card.levelLockedObjects->IsActive() ? card.requiredLevelText->text : "", lock);
        EXPECT_EQ(card.ingredientsParent->FindBelow<CraftingItemView>()->text->text, firstIngredient);
    }
    EXPECT_FALSE(menu.Object().FindChild("Frame/Tabs")->IsActive());

    // Calls the handler directly and so goes past the disabled button. The refusal has to come
    // from the handler itself.
    menu.CardOf("Fries")->CraftButtonClicked();
    EXPECT_FALSE(skillet.IsCooking());
    menu.CardOf("TomatoSoup")->CraftButtonClicked();
    Pass(0.5f);
    EXPECT_TRUE(skillet.IsCooking());
    EXPECT_FALSE(AppInterface::UIManager->GetMenuOfType<ApplianceMenu>());
    EXPECT_TRUE(AppInterface::UIManager->GetMenuOfType<EmptyBlockingWindow>());
}

TEST_F(ApplianceWindow, TheHandPointsAtAWantedDishThatCanBeCookedNow)
{
    ApplianceScript& skillet = Install("Skillet");
    ApplianceScript& other = Install("Skillet", {4, 0});
    int column = 0;
    for (const char* wish : {"Pancakes", "TomatoSoup"})
        Place("CustomerGranny", {column += 2, 7}).Find<NPCTrader>()->SetDesiredItem(Kind(wish));
    // Opens the window afresh and joins the names of the cards that carry a pointer. An exact
    // match therefore also proves that no other of these four cards has one. The short pass after
    // closing lets the window go before the next call opens another.
    const auto pointedAt = [&]
    {
        std::string cards;
        ApplianceMenu& menu = MenuOf(skillet);
        for (const char* recipe : {"Pancakes", "TomatoSoup", "Omelette", "Fries"})
            if (menu.CardOf(recipe)->craftButton->Object().FindChild("MapPointer"))
                cards += recipe;
        menu.CloseMenu();
        Pass(0.1f);
        return cards;
    };
    Store("Tomato");
    EXPECT_EQ(pointedAt(), "");
    Store("Tomato");
    EXPECT_EQ(pointedAt(), "TomatoSoup");

    // The other stove uses two of the four tomatoes, so two remain and the soup could still be
    // cooked here. Only the soup already under way explains why the hand stays off.
    Store("Tomato", 2);
    other.TryToCraft(RecipeOf("TomatoSoup"));
    EXPECT_EQ(pointedAt(), "") << "it is on the other stove";
    Store("Egg");
    Store("Flour");
    AppInterface::RecipeUnlockManager->UnlockRecipe(RecipeOf("Pancakes"));
    // The soup on the other stove still counts, so the pancakes are pointed at alone.
    EXPECT_EQ(pointedAt(), "Pancakes");
}

TEST_F(ApplianceWindow, ACardElsewhereLeadsToTheApplianceOrTellsWhatIsMissing)
{
    auto& card = *Instantiate(Content::Template("UI/Kitchen/RecipeCard")).Find<CraftingRecipeView>();
    std::string missing;
    // The subscription is kept in a variable because the handler listens only as long as it lives.
    const Subscription told = card.InvalidCraftClick.Add([&](BaseItemScript* item) { missing += item->Name(); });
    // Fills the card anew before each press, so that it reflects the current pantry and the
    // appliances installed by then.
    const auto press = [&]
    {
        card.PopulateCrafting(RecipeOf("Pancakes"), nullptr, true, false);
        card.CraftButtonClicked();
    };
    press();
    ApplianceScript& skillet = Install("Skillet");
    Store("Egg");
    press();
    // The text gathers the reports of both presses. A single "Flour" shows that the first press,
    // without a skillet, named nothing, and that the second did not name the egg in stock.
    EXPECT_EQ(missing, "Flour");

    Store("Flour");
    // With everything at hand the card does not cook by itself; it opens the skillet's menu and
    // points at the recipe there.
    press();
    EXPECT_FALSE(skillet.IsCooking());
    const auto* menu = AppInterface::UIManager->GetMenuOfType<ApplianceMenu>();
    ASSERT_TRUE(menu);
    EXPECT_TRUE(menu->CardOf("Pancakes")->craftButton->Object().FindChild("MapPointer"));
}

TEST_F(ApplianceWindow, SignatureDishesHaveTheirPageAndFollowTheLevel)
{
    ReachLevel(6);
    Store("Crab", 2);
    Store("Butter");
    ApplianceScript& truck = Install("PieTruck");
    truck.menuTemplate = Content::Template("MenuPrefabs/ApplianceWindow").Find<DefaultMenu>();
    truck.OpenMenuAndHighlightRecipe(RecipeOf("CrabFeast"), false);
    const auto& menu = dynamic_cast<ApplianceMenu&>(*truck.CreatedMenu());
    // Tabs count from zero, so this is the second page, the one with the signature dishes.
    EXPECT_EQ(menu.tabView->CurrentTab(), 1);
    EXPECT_TRUE(menu.sigDishBadgeObject->IsActive());
    EXPECT_TRUE(truck.HasCookableSignatureDish());

    // A Ref turns empty when its object is destroyed. That shows the cards were rebuilt after the
    // level changed, and the count of two shows that the old ones did not stay beside the new.
    const Ref<CraftingRecipeView> before = menu.CardOf("CrabFeast");
    truck.levelIndex->SetMutableValue(1);
    Pass(0.05f);
    EXPECT_FALSE(before);
    EXPECT_EQ(menu.signatureRecipesParent->Children().size(), 2u);
}

TEST_F(ApplianceWindow, WithADetailCardTheSmallOnesOnlyChoose)
{
    ApplianceScript& skillet = Install("Skillet");
    ApplianceMenu& menu = MenuOf(skillet);
    // Giving the menu a detail card changes what the small cards do. It is set after opening, so
    // UpdateUI has to run before the cards behave accordingly.
    menu.selectedRecipeView = &Instantiate(*menu.recipeViewTemplate, &menu.Object());
    Store("Tomato", 2);
    menu.UpdateUI();
    // No egg or flour is in stock, yet the button can be pressed, because here it only chooses.
    EXPECT_TRUE(menu.CardOf("Pancakes")->craftButton->interactable);
    menu.CardOf("TomatoSoup")->CraftButtonClicked();
    EXPECT_FALSE(skillet.IsCooking());
    menu.selectedRecipeView->CraftButtonClicked();
    EXPECT_TRUE(skillet.IsCooking());
}

TEST_F(ApplianceWindow, BoundChoosesAndPointsAtARecipeOnEitherPage)
{
    ApplianceScript& truck = InstallBound("PieTruck");
    truck.OpenMenuAndHighlightRecipe(RecipeOf("FeastPie"), true);
    Pass(0.15f);
    const SceneObject& window = truck.CreatedMenu()->Object();
    // Opening with a highlight also selects the recipe, and the short pass before this gives the
    // bound views time to show it and place the pointer.
    EXPECT_EQ(truck.SelectedSignatureRecipe(), truck.SignatureRecipes()[1]);
    ASSERT_TRUE(window.FindChild("Signature/Chosen/Cook/MapPointer"));

    // The first button in the list belongs to the first row, so this chooses recipe 0 in place of
    // the highlighted recipe 1, and the pointer goes away with the old choice.
    window.FindChild("Signature/List")->FindBelow<Button>()->Click();
    EXPECT_TRUE(truck.SignatureRecipes()[0]->IsSelected());
    EXPECT_FALSE(window.FindChild("Signature/Chosen/Cook/MapPointer"));

    window.Find<ApplianceViewCodeless>()->HighlightRecipe(RecipeOf("Skewer"), false);
    Pass(0.15f);
    EXPECT_EQ(window.FindChild("Normal/Chosen/Name")->Find<Label>()->text, "Skewer");
    // An empty log shows that the bound window complained about nothing on the way.
    EXPECT_EQ(logged.Text(), "");
}

TEST_F(ApplianceWindow, BoundCooksOnlyWhatIsThereAndUnlocked)
{
    ApplianceScript& skillet = InstallBound("Skillet");
    skillet.OpenMenuAndHighlightRecipe(RecipeOf("Fries"), false);
    Pass(0.15f);
    Button& cook = *skillet.CreatedMenu()->Object().FindChild("Normal/Chosen/Cook")->Find<Button>();
    cook.Click();
    // Both the potatoes and the level are lacking, and the shortage is told first. The lock is
    // named only once the ingredients are there.
    EXPECT_EQ(LastAlert(), "Need 2 more Potato to make this recipe.");
    Store("Potato", 2);
    cook.Click();
    EXPECT_EQ(LastAlert(), "Unlocks at Level 3");

    AppInterface::RecipeUnlockManager->UnlockRecipe(RecipeOf("Fries"));
    cook.Click();
    Pass(0.5f);
    EXPECT_TRUE(skillet.IsCooking());
    EXPECT_TRUE(AppInterface::UIManager->GetMenuOfType<EmptyBlockingWindow>());
}

TEST_F(ApplianceWindow, ATimerThatStaysLeadsToAPageOfItsAppliance)
{
    BaseItemScript& item = Place("PieTruck", {0, 0});
    auto& truck = *item.Find<ApplianceScript>();
    truck.alwaysShowTimerUI = true;
    truck.menuTemplate = TemplateReader::Read("Tests/Bound", "Bound", Json::parse(boundWindow)).Find<DefaultMenu>();
    // Extends the ordinary timer by a button that opens the window on tab 1. The timer must be
    // replaced before the pass below, in which the item creates it, and it appears without
    // anything cooking because alwaysShowTimerUI is set.
    item.UI()->baseItemProgressUI = &TemplateReader::Read("Tests/Timer", "Timer", Json::parse(R"({
      "extends": "@UI/Items/ProgressTimer", "components": ["TimerUIAppliance"],
      "children": { "Menu": { "components": [{ "OpenApplianceWindowAction": { "applianceProperty": "parent ApplianceScript", "tab": 1 } },
                                             { "Button": { "onClick": ["@. Activate"] } }] } } })"));
    Pass(0.1f);
    item.UI()->ProgressTimerUIInstance()->Object().FindChild("Menu")->Find<Button>()->onClick.Raise();
    ASSERT_TRUE(truck.CreatedMenu());
    EXPECT_EQ(truck.CreatedMenu()->Find<TabbedView>()->CurrentTab(), 1);
}

TEST_F(ApplianceWindow, ABoundRecipeHearsOfItsAppliancesLevelAndOfItsUnlocking)
{
    Invent(R"({ identifier: "Grand", recipe_set: "FoodTruck", required_appliance_level: 2, yields: ["Corn:1"] })");
    ApplianceScript& truck = Install("PieTruck");
    // The invented recipe comes last in the list, behind those the truck already had.
    ApplianceRecipe& grand = *truck.NormalRecipes().back();
    std::string notices;
    const Subscription listening = grand.AddPropertyChanged([&](IObservable&, const PropertyChangedEventArgs& change)
                                                            { notices += fmt::format("{} ", change.PropertyName); });
    EXPECT_TRUE(grand.IsUnlocked()) << "shown openly while the truck is too small";
    // The index counts from zero, so 1 is level 2, just what the recipe requires. From here on the
    // recipe's own lock applies, and the recipe turns from shown openly to locked.
    truck.levelIndex->SetMutableValue(1);
    EXPECT_FALSE(grand.IsUnlocked());
    AppInterface::RecipeUnlockManager->UnlockRecipe(grand.RecipeInfo);
    EXPECT_TRUE(grand.IsUnlocked());
    // Fixes both the order and the number of notices; a repeated or missing one would change the
    // text.
    EXPECT_EQ(notices, "IsUnlocked IsPending IsUnlocked ");
}

TEST_F(ApplianceWindow, ACellWritesItsAmountOnlyWhereItTellsSomething)
{
    auto& cell = *Instantiate(Content::Template("UI/Kitchen/ItemCell")).Find<CraftingItemView>();
    // The amount is written as "x" and the number, and a prefix takes the place of the "x". A lone
    // 1 is left out unless showsOne is set, and a given text replaces amount and prefix
    // altogether: 1 with "+" and "5%" reads "5%".
    struct
    {
        int amount;
        bool showsOne;
        const char* prefix;
        std::optional<std::string> text;
        const char* written;
    } const cases[] = {{1, false, "", {}, ""},
                       {1, true, "", {}, "x1"},
                       {2, false, "", {}, "x2"},
                       {5, false, "+", {}, "+5"},
                       {1, false, "+", "5%", "5%"}};
    for (const auto& [amount, showsOne, prefix, text, written] : cases)
    {
        cell.Populate(&Kind("Egg"), amount, true, showsOne, prefix, text);
        EXPECT_EQ(cell.text->Object().IsActive() ? cell.text->text : "", written);
    }
    // Without an item nothing is written, although 3 would otherwise read "x3".
    cell.Populate(nullptr, 3, true, true);
    EXPECT_FALSE(cell.text->Object().IsActive());
}
