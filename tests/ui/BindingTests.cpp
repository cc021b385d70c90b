/*
 * Checks how views are bound to data. Small observable objects are described by name, windows are
 * read from JSON whose components name properties such as "parent Dish.name", and the tests look
 * at the labels, pictures, lists and flags that come out. The usual course is to build the window,
 * give its GenericView an object with SetManualTarget, step the engine, then change a field and
 * raise the notice for it; changing the field alone tells nobody. The fixture resets the engine
 * after each test.
 */
#include "engine/Engine.h"
#include "engine/content/TemplateReader.h"
#include "engine/core/TypeUtil.h"
#include "engine/scene/SceneObject.h"
#include "engine/ui/Button.h"
#include "engine/ui/Image.h"
#include "engine/ui/Label.h"
#include "engine/ui/UiCanvas.h"
#include "engine/view/Animator.h"
#include "engine/view/Camera.h"
#include "hud/overlays/OffscreenIndicatorUI.h"
#include "ui/binding/GenericView.h"
#include "ui/binding/ObservableObjectBase.h"
#include "ui/binding/lists/DelayedPopulatingListView.h"
#include "ui/binding/lists/ListView.h"

#include <gtest/gtest.h>

namespace BindingTests
{
// Its fields are plain and send no notice when they are set, so whoever changes one must call
// RaisePropertyChanged, with the name of the field or with none to speak for the whole object.
class Dish : public ObservableObjectBase
{
public:
    std::string name;
    int servings = 1;
    bool isReady = false;

    Dish() = default;
    explicit Dish(std::string called) : name(std::move(called)) {}

    // The names in this list are the ones a binding can use. Their order counts as well: a test
    // below expects the fields to be told as "name servings isReady".
    DESCRIBE(Dish, (ObservableObjectBase), (name, servings, isReady))
};

// A plain record without notices of its own. When it changes, the object that holds it raises one
// for the property it is kept in.
struct Price
{
    int coins = 0;
    bool IsFree() const { return coins == 0; }
    // What a label shows that is bound to the whole record: 7 becomes "7 coins".
    std::string Text() const { return fmt::format("{} coins", coins); }

    // IsFree and Text are methods, yet they are bound like values and are listed as properties,
    // while coins is listed as a field.
    DESCRIBE(Price, (), (coins, IsFree, Text))
};

// Holds one of each kind of value that the views have to cope with: a list of objects, a single
// object that may be null, a record, a list of plain numbers and a span of time.
class Menu : public ObservableObjectBase
{
public:
    std::vector<std::shared_ptr<Dish>> dishes;
    std::shared_ptr<Dish> best;
    Price price;
    std::vector<int> tables;
    TimeSpan wait;

    DESCRIBE(Menu, (ObservableObjectBase), (dishes, best, price, tables, wait))
};

class BindingTest : public testing::Test
{
protected:
    void TearDown() override { Engine::Reset(); }

    static SceneObject& Make(const std::string& path, const char* json)
    {
        // The template is kept under its path, and others can name it from then on, as a list does
        // with "@Tests/Entry". Mistakes in the JSON are thrown from here.
        return TemplateReader::Read(path, "Card", Json::parse(json));
    }
    static SceneObject& Show(const char* json)
    {
        SceneObject& canvas = SceneObject::Create("Canvas").Add<UiCanvas>().Object();
        // Gives back the copy under a new canvas and not the template, so what a test changes is
        // the window alone.
        return Instantiate(Make("Tests/Window", json), &canvas);
    }
    // Takes the first label at this object or below it, so a parent can be passed as well. There
    // must be one, as the result isn't checked.
    static std::string Text(const SceneObject& object) { return object.FindBelow<Label>()->text; }
};
}
// Lets the JSON find the types by their names, which it writes without the namespace.
REGISTER_TYPE(BindingTests::Dish)
REGISTER_TYPE(BindingTests::Price)
REGISTER_TYPE(BindingTests::Menu)
using namespace BindingTests;

TEST_F(BindingTest, ViewsFollowTheNearestObjectOfTheirType)
{
    // Best passes on the menu's best dish, so the labels below it find a Dish above them. Lost
    // stands beside Best and has just the Menu above it.
    SceneObject& window = Show(R"({ "components": [ { "GenericView": { "property": "manual Menu" } } ], "children": {
        "Best": { "components": [ { "GenericView": { "property": "parent Menu.best" } } ], "children": {
            "Name": { "components": [ "Label", { "TextView": { "properties": [ "parent Dish.name" ] } } ] },
            "Count": { "components": [ "Label", { "TextView": { "properties": [ "parent Dish.servings" ], "textTemplate": "for {0}" } } ] } } },
        "Lost": { "components": [ "Label", { "TextView": { "properties": [ "parent Dish.name" ] } } ] } } })");
    const auto menu = std::make_shared<Menu>();
    menu->best = std::make_shared<Dish>("Soup");
    window.Find<GenericView>()->SetManualTarget(ObjectRef(menu));
    Engine::Step(0.1f);
    EXPECT_EQ(Text(*window.FindChild("Best/Name")), "Soup");
    EXPECT_EQ(Text(*window.FindChild("Best/Count")), "for 1");
    // A label that finds no Dish above it stays empty, and this is no error.
    EXPECT_EQ(Text(*window.FindChild("Lost")), "");

    const auto soup = menu->best;
    // The new number isn't shown yet: the label waits for a notice with the name of its own
    // property, and one for "name" leaves it at "for 1".
    soup->servings = 2;
    soup->RaisePropertyChanged("name"); // not what the label shows
    EXPECT_EQ(Text(*window.FindChild("Best/Count")), "for 1");
    soup->RaisePropertyChanged("servings");
    EXPECT_EQ(Text(*window.FindChild("Best/Count")), "for 2");

    // A new best dish moves the views below over to it. They must also stop listening to the old
    // one, which is why the soup's notice afterwards may not change the label.
    menu->best = std::make_shared<Dish>("Pie");
    menu->RaisePropertyChanged("best");
    EXPECT_EQ(Text(*window.FindChild("Best/Name")), "Pie");
    soup->name = "Old soup";
    soup->RaisePropertyChanged();
    EXPECT_EQ(Text(*window.FindChild("Best/Name")), "Pie");

    // A hidden window doesn't follow its object. It catches up in the moment it is shown again,
    // without a step of the engine between.
    window.SetActive(false);
    menu->best->name = "Cake";
    menu->best->RaisePropertyChanged();
    EXPECT_EQ(Text(*window.FindChild("Best/Name")), "Pie");
    window.SetActive(true);
    EXPECT_EQ(Text(*window.FindChild("Best/Name")), "Cake");
}

TEST_F(BindingTest, AReferenceListensOnlyWhileItIsHeard)
{
    const auto dish = std::make_shared<Dish>("Soup");
    // The vector is gone at the end of this line, so the reference is a copy whose original no
    // longer exists. It has to work without it.
    PropertyRef reference = std::vector{PropertyRef(ObjectRef(dish), "servings")}.front();
    int heard = 0;
    {
        // Both subscriptions last until the end of this block, and what is raised after it is
        // heard by nobody.
        const Subscription first = reference.AddValueChanged([&] { ++heard; });
        const Subscription second = reference.AddValueChanged([&] { ++heard; });
        dish->RaisePropertyChanged("servings");
        EXPECT_EQ(heard, 2);
        // Setting the target that is already there calls no listener, and it must neither lose the
        // two subscriptions nor double them: the next change brings 2 + 2 = 4, not 2 or 6.
        reference.SetManualTargetObject(ObjectRef(dish));
        EXPECT_EQ(heard, 2);
        reference.SetValue(5); // tells everybody who shows it
        EXPECT_EQ(dish->servings, 5);
        EXPECT_EQ(heard, 4);
    }
    dish->RaisePropertyChanged("servings");
    EXPECT_EQ(heard, 4);
    // A whole number isn't turned into a truth value; asking for the wrong type throws.
    EXPECT_THROW(reference.GetValue<bool>(), TypeError);
    // Without a target, reading gives the default of the type asked for, here 0, and doesn't
    // throw.
    reference.SetManualTargetObject({});
    EXPECT_EQ(reference.GetValue<int>(), 0);
}

TEST_F(BindingTest, MistakesInABindingAreFoundInTheFile)
{
    // In turn: a type that isn't there, a member that Dish doesn't have, a type without a member,
    // and a lone name. Each must be refused while the template is read, long before a window is
    // made from it.
    for (const char* binding : {"parent NoSuchType.name", "parent Dish.price", "static Dish", "name"})
    {
        SCOPED_TRACE(binding);
        const std::string json =
            std::string(R"({ "components": [ { "BoolView": { "inProperty": ")") + binding + "\" } } ] }";
        EXPECT_THROW(Make("Tests/Wrong", json.c_str()), JsonError);
    }
}

TEST_F(BindingTest, AListShowsItsElementsAndKeepsTheSelection)
{
    // A click on an entry calls Activate on the entry's own object, and SelectItemButtonAction
    // then hands the Dish shown there to the list as its selection.
    Make("Tests/Entry", R"({ "components": [ { "GenericView": { "property": "manual Dish" } }, "Panel",
            { "Button": { "onClick": [ "@. Activate" ] } }, { "SelectItemButtonAction": { "valueProperty": "view @. Dish" } } ],
        "children": { "Name": { "components": [ "Label", { "TextView": { "properties": [ "parent Dish.name" ] } } ] } } })");
    SceneObject& window = Show(R"({ "components": [ { "GenericView": { "property": "manual Menu" } } ], "children": {
        "List": { "components": [ { "ListView": { "property": "parent Menu.dishes", "selectedValueProperty": "parent Menu.best",
                                                  "viewPrefab": "@Tests/Entry", "autoSelect": true } } ] } } })");
    const auto menu = std::make_shared<Menu>();
    for (const char* name : {"Soup", "Pie", "Tea"})
        menu->dishes.push_back(std::make_shared<Dish>(name));
    window.Find<GenericView>()->SetManualTarget(ObjectRef(menu));
    Engine::Step(0.1f);

    const SceneObject& list = *window.FindChild("List");
    ASSERT_EQ(list.Children().size(), 3u);
    EXPECT_EQ(Text(*list.Children()[1]), "Pie");
    // Nothing was selected before, so autoSelect has taken the first element and written it back
    // into the menu.
    EXPECT_EQ(menu->best, menu->dishes[0]);

    // The click changes the selection, and the list is built anew under the pressed entry.
    const Subscription rebuild = menu->AddPropertyChanged(
        [&](IObservable&, const PropertyChangedEventArgs& notice)
        {
            // Answers the change of "best" alone. The notice raised here comes back to this same
            // listener, which would otherwise call itself without end.
            if (notice.PropertyName == "best")
                menu->RaisePropertyChanged("dishes");
        });
    // A Ref, because the entry is destroyed during its own click. It turns false then, and this is
    // what shows that the list was really built anew.
    Ref<SceneObject> pressed = list.Children()[2];
    pressed->Find<Button>()->Click();
    EXPECT_EQ(menu->best, menu->dishes[2]);
    EXPECT_FALSE(pressed);
    EXPECT_EQ(list.Children().size(), 3u);

    // The dish that goes is the selected one. The list must get by with a selection that is no
    // longer among its elements, and it shortens with the notice, without a step.
    menu->dishes.pop_back();
    menu->RaisePropertyChanged("dishes");
    EXPECT_EQ(list.Children().size(), 2u);
    EXPECT_EQ(Text(*list.Children()[0]), "Soup");
}

TEST_F(BindingTest, TheFirstConditionThatHoldsShowsItsObject)
{
    // The conditions are tried in their order. Once the dish is ready, those of B and C both hold,
    // and B wins because it comes first. None is shown while no condition holds.
    SceneObject& window = Show(R"({ "components": [ { "GenericView": { "property": "manual Dish" } },
        { "SceneObjectActiveViewFallthrough": { "defaultObject": "@./None", "conditions": [
            { "property": "parent Dish.isReady", "isTrue": true, "sceneObject": "@./A" },
            { "property": "view @. Dish.isReady", "isTrue": true, "sceneObject": "@./B" },
            { "property": "view @. Dish.isReady", "isTrue": true, "sceneObject": "@./C" } ] } } ],
        "children": { "A": {}, "B": {}, "C": {}, "None": {} } })");
    // Strings together the names of the active children, so a result of one name also proves that
    // the others are hidden.
    const auto shown = [&]
    {
        std::string names;
        for (const SceneObject* child : window.Children())
            names += child->IsActive() ? child->Name() : "";
        return names;
    };
    const auto dish = std::make_shared<Dish>();
    window.Find<GenericView>()->SetManualTarget(ObjectRef(dish));
    Engine::Step(0.1f);
    EXPECT_EQ(shown(), "None");
    dish->isReady = true;
    dish->RaisePropertyChanged();
    EXPECT_EQ(shown(), "B"); // the first one looks above its own object, where no dish is
}

TEST_F(BindingTest, RecordsPlainListsAndTimeSpansAreShown)
{
    // Below Price the record itself is the nearest object, so its members can be bound one by one.
    // The numbers in tables aren't objects; a row gets each of them as a PlainElement and reads
    // its value. Row lies in the same window and serves Tables as the template.
    SceneObject& window = Show(R"({ "components": [ { "GenericView": { "property": "manual Menu" } } ], "children": {
        "Whole": { "components": [ "Label", { "TextView": { "properties": [ "parent Menu.price" ] } } ] },
        "Price": { "components": [ { "GenericView": { "property": "parent Menu.price" } } ], "children": {
            "Parts": { "components": [ "Label", { "TextView": {
                "properties": [ "parent Price.coins", "parent Price.IsFree" ], "textTemplate": "{0} {1}" } } ] } } },
        "Wait": { "components": [ "Label", { "TextView": { "properties": [ "parent Menu.wait" ] } } ] },
        "Row": { "components": [ { "GenericView": { "property": "manual PlainElement" } } ], "children": {
            "Number": { "components": [ "Label", { "TextView": { "properties": [ "parent PlainElement.value" ] } } ] } } },
        "Tables": { "components": [ { "ListView": { "property": "parent Menu.tables", "viewPrefab": "@../Row" } } ] } } })");
    const auto menu = std::make_shared<Menu>();
    menu->price.coins = 7;
    menu->tables = {4, 9};
    // One day is 86,400 seconds and leaves 7,384; two hours leave 184, which are 3 minutes and 4
    // seconds. This is written 1.02:03:04.
    menu->wait = TimeSpan::FromSeconds(93'784);
    window.Find<GenericView>()->SetManualTarget(ObjectRef(menu));
    Engine::Step(0.1f);
    EXPECT_EQ(Text(*window.FindChild("Whole")), "7 coins");
    EXPECT_EQ(Text(*window.FindChild("Price")), "7 False");
    EXPECT_EQ(Text(*window.FindChild("Wait")), "1.02:03:04");
    ASSERT_EQ(window.FindChild("Tables")->Children().size(), 2u);
    EXPECT_EQ(Text(*window.FindChild("Tables")->Children()[1]), "9");

    menu->price.coins = 0;
    // The notice comes from the menu, as a Price has none. IsFree was never set, but it is worked
    // out anew when the label is drawn.
    menu->RaisePropertyChanged("price");
    EXPECT_EQ(Text(*window.FindChild("Price")), "0 True");
}

TEST_F(BindingTest, AnAuthorIsToldWhatCanBeBound)
{
    using enum TypeUtil::BindingFlags;
    // Puts a blank after each name, also after the last, so the expected texts end with one.
    const auto names = [](const TypeUtil::Members& members)
    {
        std::string all;
        for (const Member* member : members)
            all += fmt::format("{} ", member->name);
        return all;
    };
    const TypeInfo& view = *TypeUtil::GetType("GenericView");
    EXPECT_EQ(names(TypeUtil::GetAllFields(TypeInfo::Of<Dish>(), Instance)), "name servings isReady ");
    EXPECT_EQ(names(TypeUtil::GetAllFields(TypeInfo::Of<Dish>(), Static)), "");
    EXPECT_EQ(names(TypeUtil::GetAllProperties(TypeInfo::Of<Price>(), Instance)), "IsFree Text ");
    EXPECT_TRUE(TypeUtil::GetProperty(view, "ManualTarget", Instance, true)); // of its base
    EXPECT_TRUE(TypeUtil::GetProperty(view, "ValueIsNotNull", Instance));
    EXPECT_FALSE(TypeUtil::GetProperty(view, "ValueIsNotNull", Instance, true));

    const auto types = TypeUtil::AllTypes();
    // The place in the list of types. A type that isn't listed would get the place after the last
    // one.
    const auto place = [&](const TypeInfo& type) { return std::ranges::find(types, &type) - types.begin(); };
    // The order is by name within a namespace, and types with a namespace come before those
    // without.
    EXPECT_LT(place(TypeInfo::Of<Dish>()), place(TypeInfo::Of<Menu>()));
    EXPECT_LT(place(TypeInfo::Of<Menu>()), place(*TypeUtil::GetType("AnimatedUVs"))); // which has no namespace

    // Caught by hand because the text of the mistake matters: for a misspelt property it must name
    // the fields that Dish does have. If nothing is thrown, ADD_FAILURE makes the test fail.
    try
    {
        Make("Tests/Wrong", R"({ "components": [ { "BoolView": { "inProperty": "parent Dish.isRedy" } } ] })");
        ADD_FAILURE();
    }
    catch (const JsonError& mistake)
    {
        EXPECT_NE(std::string(mistake.what()).find("name servings isReady"), std::string::npos) << mistake.what();
    }
}

TEST_F(BindingTest, PicturesAndRowsFollowNumbersAndFlags)
{
    // RepeatedListView makes as many plates as the number says, and each gets its index as a
    // WholeNumber, counted from 0.
    Make("Tests/Plate", R"({ "components": [ { "GenericView": { "property": "manual WholeNumber" } } ], "children": {
        "Number": { "components": [ "Label", { "TextView": { "properties": [ "parent WholeNumber.value" ] } } ] } } })");
    SceneObject& window = Show(R"({ "components": [ { "GenericView": { "property": "manual Dish" } } ], "children": {
        "Size": { "components": [ "Image", { "SpriteSelectView": { "property": "parent Dish.servings", "sprites": ["🥄", "🥣", "🍲"] } } ] },
        "Lid": { "components": [ { "Image": { "sprite": "🍅" } }, { "SpriteSwapView": { "property": "parent Dish.isReady", "disabledSprite": "Lock" } } ] },
        "Plates": { "components": [ { "RepeatedListView": { "property": "parent Dish.servings", "viewPrefab": "@Tests/Plate" } } ] } } })");
    const auto dish = std::make_shared<Dish>();
    window.Find<GenericView>()->SetManualTarget(ObjectRef(dish));
    const struct
    {
        int servings;
        bool isReady;
        // The size is an index into three pictures and is kept within them: 1 takes the second, 4
        // the last and -3 the first. The lid has its own picture when the dish is ready and the
        // lock when not. Four servings give the plates 0 to 3, and a number below zero gives none.
        const char *size, *lid, *plates;
    } cases[] = {{1, false, "🥣", "Lock", "0"}, {4, true, "🍲", "🍅", "0123"}, {-3, false, "🥄", "Lock", ""}};
    for (const auto& [servings, isReady, size, lid, plates] : cases)
    {
        SCOPED_TRACE(servings);
        dish->servings = servings;
        dish->isReady = isReady;
        dish->RaisePropertyChanged();
        Engine::Step(0.1f);
        Engine::Step(0.1f);
        EXPECT_EQ(window.FindChild("Size")->Find<Image>()->sprite.name, size);
        EXPECT_EQ(window.FindChild("Lid")->Find<Image>()->sprite.name, lid);
        std::string numbers;
        for (const SceneObject* plate : window.FindChild("Plates")->Children())
            numbers += Text(*plate);
        EXPECT_EQ(numbers, plates);
    }
}

TEST_F(BindingTest, ARevealingListPutsSpacersOnlyBetweenItsEntries)
{
    // An entry has a GenericView and a spacer has nothing. The loop below tells them apart by this
    // and writes "o" for the one and "-" for the other.
    Make("Tests/Entry", R"({ "components": [ { "GenericView": { "property": "manual Dish" } } ] })");
    Make("Tests/Spacer", "{}");
    SceneObject& window = Show(R"({ "components": [ { "GenericView": { "property": "manual Menu" } } ], "children": {
        "List": { "components": [ { "DelayedPopulatingListView": { "listProperty": "parent Menu.dishes",
                                    "viewPrefab": "@Tests/Entry", "spacerPrefab": "@Tests/Spacer" } } ] } } })");
    const auto menu = std::make_shared<Menu>();
    menu->dishes = {std::make_shared<Dish>("Soup"), std::make_shared<Dish>("Pie")};
    window.Find<GenericView>()->SetManualTarget(ObjectRef(menu));
    SceneObject& list = *window.FindChild("List");
    bool hasEnded = false;
    // Added before the first step, so that the end can't be missed.
    list.Find<DelayedPopulatingListView>()->onEnd.Raised.Add(static_cast<Referable*>(&list), [&] { hasEnded = true; });

    std::vector<std::string> seen;
    // Forty steps of 0.1 seconds: if the list never ends, the test gives up after four seconds of
    // its time.
    for (int frame = 0; frame < 40 && !hasEnded; ++frame)
    {
        Engine::Step(0.1f);
        std::string row;
        for (const SceneObject* child : list.Children())
            row += child->Find<GenericView>() ? "o" : "-";
        // A row is noted when it differs from the last one, so the pace at which the list grows
        // doesn't matter, just the order.
        if (seen.empty() || seen.back() != row)
            seen.push_back(row);
    }
    // It begins empty. The spacer comes after the first entry and ahead of the second, and nothing
    // follows the last.
    EXPECT_EQ(seen, (std::vector<std::string>{"", "o", "o-", "o-o"}));
    EXPECT_TRUE(hasEnded);
}

TEST_F(BindingTest, ATruthValueRestylesATextAndSetsAFlagAndBothComeBack)
{
    // While the dish is ready, the label has its own style, Title, and otherwise the one named as
    // disabled. On the button, BoolView passes the value on: it reads isReady and writes it into
    // interactable of the Button beside it.
    SceneObject& window = Show(R"({ "components": [ { "GenericView": { "property": "manual Dish" } } ], "children": {
        "Name": { "components": [ { "Label": { "style": "Title" } },
            { "Animator": { "motions": [ { "name": "Steams", "motion": "Bob" } ] } },
            { "TextMaterialView": { "property": "parent Dish.isReady", "disabledMaterial": "Quiet" } },
            { "BoolAnimParamView": { "property": "parent Dish.isReady", "parameter": "Steams" } } ] },
        "Serve": { "components": [ "Button",
            { "BoolView": { "inProperty": "parent Dish.isReady", "outProperty": "manual @. Button.interactable" } } ] } } })");
    const auto dish = std::make_shared<Dish>();
    window.Find<GenericView>()->SetManualTarget(ObjectRef(dish));
    // Goes back to false at the end, as a view that had forgotten the first state would pass with
    // two values.
    for (const bool isReady : {false, true, false})
    {
        dish->isReady = isReady;
        dish->RaisePropertyChanged();
        Engine::Step(0.1f);
        EXPECT_EQ(window.FindBelow<Label>()->style, isReady ? "Title" : "Quiet");
        EXPECT_EQ(window.FindBelow<Animator>()->Flag("Steams"), isReady);
        EXPECT_EQ(window.FindBelow<Button>()->interactable, isReady);
    }
}

TEST_F(BindingTest, AViewCanBeDrawnAnewForWhatItDoesNotHear)
{
    // The label itself hears servings alone. The view at Ready listens to isReady and, when that
    // is raised, has Count drawn anew.
    SceneObject& window = Show(R"({ "components": [ { "GenericView": { "property": "manual Dish" } } ], "children": {
        "Count": { "components": [ "Label", { "TextView": { "properties": [ "parent Dish.servings" ] } } ] },
        "Ready": { "components": [ { "UpdateViewWhenAnyPropertyChanges":
            { "_properties": [ "parent Dish.isReady" ], "_viewsToUpdate": [ "@../Count" ] } } ] } } })");
    const auto soup = std::make_shared<Dish>("Soup");
    window.Find<GenericView>()->SetManualTarget(ObjectRef(soup));
    Engine::Step(0.1f);
    soup->servings = 3;
    soup->RaisePropertyChanged("name");
    EXPECT_EQ(Text(window), "1");
    // isReady still has its old value. The notice is enough, and the label then reads the 3 that
    // was set before.
    soup->RaisePropertyChanged("isReady");
    EXPECT_EQ(Text(window), "3");
}

TEST_F(BindingTest, AMarkerStaysOnTheScreenWhileItsPropertySaysSo)
{
    SceneObject& eye = SceneObject::Create("Camera");
    eye.SetRotation(glm::angleAxis(glm::half_pi<float>(), glm::vec3(1, 0, 0))); // looks down
    eye.SetPosition({0, 10, 0});
    eye.Add<Camera>();
    SceneObject& farAway = SceneObject::Create("Stove");
    // The camera hangs 10 above the origin, so a stove 1000 to the side is out of view in each of
    // the three passes. What changes is the property alone.
    farAway.SetPosition({1000, 0, 0});
    SceneObject& window = Show(R"({ "components": [ { "GenericView": { "property": "manual Dish" } } ], "children": {
        "Marker": { "rect": { "anchor": "center", "size": [50, 50] }, "components": [ { "OffscreenIndicatorUICodeless":
            { "enableOffscreenProperty": "parent Dish.isReady", "disableWhenOffscreen": "@./Name" } } ],
                    "children": { "Name": {} } } } })");
    const auto soup = std::make_shared<Dish>("Soup");
    window.Find<GenericView>()->SetManualTarget(ObjectRef(soup));
    auto& marker = *window.FindBelow<OffscreenIndicatorUI>();
    marker.SetupTracking(&farAway, {});
    for (const bool isReady : {false, true, false})
    {
        soup->isReady = isReady;
        soup->RaisePropertyChanged("isReady");
        Engine::Step(0.1f);
        // Although the stove can't be seen at any time, the marker counts as offscreen just while
        // the property is true, and its Name is hidden for as long.
        EXPECT_EQ(marker.IsOffscreen(), isReady);
        EXPECT_EQ(marker.Object().FindChild("Name")->IsActive(), !isReady);
    }
}
