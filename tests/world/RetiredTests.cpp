// The components that only old templates name, driven as such templates would: by name.

#include "engine/content/Content.h"
#include "engine/content/TemplateReader.h"
#include "engine/core/Types.h"
#include "engine/ui/Image.h"
#include "engine/ui/Label.h"
#include "engine/ui/PointerHandler.h"
#include "engine/view/Picture.h"
#include "engine/view/WorldLabel.h"
#include "items/Board.h"
#include "ui/menus/UIManager.h"
#include "world/GroundManager.h"
#include "world/land/RewardItemInfoCell.h"
#include "world/legacy/ResultWindowScript.h"
#include "world/legacy/WalkerScript.h"

namespace
{
class Retired : public Board
{
protected:
    // The template is kept under "Tests/" and the name, so that another one read later can refer
    // to it as "@Tests/ShopCell".
    static SceneObject& Read(const char* name, const char* file)
    {
        return TemplateReader::Read(std::string("Tests/") + name, name, Json::parse(file));
    }
    static SceneObject& OnScreen(const SceneObject& piece)
    {
        return Instantiate(piece, AppInterface::UIManager->screenSpaceItemUIParent);
    }
    // The first component whose short type name matches gets the call, so no test has to include
    // the header of the old type. FAIL returns from this function alone, which must therefore be
    // void, and the calling test goes on after it.
    static void Tell(const SceneObject& object, std::string_view type, const char* operation,
                     const Value& argument = {})
    {
        for (Component* component : object.FindAll<Component>())
            if (TypeInfo::Of(*component).shortName == type)
                return CallByName(*component, operation, argument);
        FAIL() << "no " << type;
    }
};
}

TEST_F(Retired, TheTimeAwayIsWrittenWithoutZeros)
{
    // A Ref, since the last line asks whether the popup still exists.
    const Ref<SceneObject> popup = &OnScreen(
        Read("Idle", R"({ "rect": {}, "components": ["Label", { "IdlePopupWindow": { "offlineTimeText": "@." } }] })"));
    // Seconds are cut, not rounded, so 59.9 gives "59s". From a minute on, a part that is zero
    // loses its number but keeps its letter: 3600 is "1h m s". With nothing to leave out, 7384 = 2
    // * 3600 + 3 * 60 + 4 gives "2h 3m 4s".
    const std::pair<float, const char*> cases[] = {{0, "0s"},      {59.9f, "59s"},   {61, "1m 1 s"},
                                                   {120, "2m  s"}, {3600, "1h m s"}, {7384, "2h 3m 4s"}};
    for (const auto& [seconds, text] : cases)
    {
        Tell(*popup, "IdlePopupWindow", "SetOfflineAmount", seconds);
        EXPECT_EQ(popup->Find<Label>()->text, text);
    }
    Tell(*popup, "IdlePopupWindow", "CloseWindow");
    Pass(0.1f);
    EXPECT_FALSE(popup);
}

TEST_F(Retired, ABubbleShowsOneSignAndOnlyTextsThatSaySomething)
{
    // "@." points at the bubble itself, whose Picture is the background, and "@./gold" at a child.
    // The names of the three sign children double as the arguments of SetIcon below, so they must
    // stay the same.
    const SceneObject& bubble = Instantiate(Read("Bubble", R"({
      "components": ["Picture", { "BaseItemCollectNotificationUIScript": { "BackgroundRenderer": "@.",
        "GoldIcon": "@./gold", "ElixirIcon": "@./elixir", "AttackReadyText": "@./attackText", "FullText": "@./Full" } }],
      "children": { "gold": {}, "elixir": {}, "attackText": { "components": ["WorldLabel"] },
                    "Full": { "components": ["WorldLabel"] } } })"));
    constexpr const char* type = "BaseItemCollectNotificationUIScript";
    const std::string signs[] = {"gold", "attackText", "elixir"};
    for (const std::string& sign : signs)
    {
        Tell(bubble, type, "SetIcon", sign);
        for (const std::string& other : signs)
            EXPECT_EQ(bubble.FindChild(other)->IsActive(), other == sign) << sign << " " << other;
        // The background is stretched to 1.75 for the sign that is a text and narrowed to 0.85 for
        // the two icons.
        EXPECT_FLOAT_EQ(bubble.Find<Picture>()->squash.x, sign == "attackText" ? 1.75f : 0.85f);
    }
    for (const std::string text : {"", "Full"})
    {
        Tell(bubble, type, "SetFullText", text);
        EXPECT_EQ(bubble.FindChild("Full")->IsActive(), !text.empty());
    }
}

TEST_F(Retired, BarsKeepTheWidthTheyWereGiven)
{
    const SceneObject& health = OnScreen(Read("Health", R"({ "rect": { "anchor": "center", "size": [200, 10] },
      "components": [{ "Healthbar": { "fill": "@.", "shouldPulse": true, "scaleFactor": 2 } }] })"));
    const SceneObject& spell = OnScreen(Read("Spell", R"({ "rect": { "anchor": "center", "size": [80, 10] },
      "components": [{ "SpellBarUI": { "filler": "@." } }] })"));
    // The width has to be taken from the rect at this first call, as no frame has passed yet. A
    // quarter of 200 is the 50 expected below.
    Tell(health, "Healthbar", "SetValue", 0.25f); // before it has measured itself
    // Two values in a row show that each is a share of the first width: 0.5 of 80 is 40. Taken
    // from the bar as 0.1 had left it, 8 wide, it would be 4.
    for (const float progress : {0.1f, 0.5f})
        Tell(spell, "SpellBarUI", "SetProgress", progress);
    float largest = 0;
    // The pulse rises and falls within this second, so its peak is gathered frame by frame and
    // compared with the scaleFactor of 2.
    for (int frame = 0; frame < 20; ++frame)
    {
        Pass(0.05f);
        largest = std::max(largest, health.LocalScale().x);
    }
    EXPECT_NEAR(largest, 2, 0.1);
    EXPECT_FLOAT_EQ(health.Rect()->Size().x, 50);
    EXPECT_FLOAT_EQ(spell.Rect()->Size().x, 40);
    // An empty bar is hidden altogether, not just drawn without width.
    Tell(health, "Healthbar", "SetValue", 0.f);
    EXPECT_FALSE(health.IsActive());
}

TEST_F(Retired, TheOldShopTakesGoldOnlyForWhatItPlaces)
{
    // Read for its side effect: the shop below names this template in cellTemplate, so it must be
    // known before the shop is read.
    Read("ShopCell", R"({ "rect": {}, "components": ["Label", { "ShopItemUIOld": {
      "nameText": "@./Name", "costText": "@.", "descriptionText": "@.", "icon": "@./Name" } }],
      "children": { "Name": { "components": ["Label", "Image"] } } })");
    // The price is set on the kind before the shop opens, and the check of the purse at the end
    // counts on these 30.
    Kind("Twig").goldCost = 30;
    const SceneObject& shop = OnScreen(Read("Shop", R"({ "rect": {}, "children": { "Grid": {} },
      "components": [{ "ShopWindowOld": { "cellTemplate": "@Tests/ShopCell", "grid": "@./Grid" } }] })"));
    // The cells are looked for only after the menu has been made visible.
    shop.Find<DefaultMenu>()->SetMenuToBeVisible(true);
    const auto& cells = shop.FindChild("Grid")->Children();
    const auto twig = std::ranges::find(
        cells, "Twig", [](const SceneObject* cell) { return cell->FindChild("Name")->Find<Label>()->text; });
    ASSERT_NE(twig, cells.end());

    // The board is laid so small that a second Twig finds no place. Of the two purchases below one
    // goes through, and the purse loses 30, not 60.
    Lay(1, 1);
    const int gold = AppInterface::CurrencyManager->goldAmount();
    Tell(**twig, "ShopItemUIOld", "Buy");
    Tell(**twig, "ShopItemUIOld", "Buy");
    EXPECT_EQ(Count("Twig"), 1);
    EXPECT_EQ(AppInterface::CurrencyManager->goldAmount(), gold - 30);
}

TEST_F(Retired, ABannerCannotBeTappedAwayUnread)
{
    const Ref<SceneObject> banner = &OnScreen(Read("Banner", R"({ "components": ["TalentUpgradeBannerScript"] })"));
    // The first tap comes after 1 second and must do nothing; the second comes after 2.05 seconds
    // and must take the banner away. ASSERT ends the test if the banner went too early, before the
    // next turn would use it.
    for (const bool stays : {true, false})
    {
        Pass(1);
        banner->Find<PointerClickHandler>()->OnPointerClick({});
        Pass(0.05f);
        ASSERT_EQ(bool(banner), stays);
    }
}

TEST_F(Retired, ADefeatBlackensTheStars)
{
    // Both counters share the one label of Units, and the star is the Image of the window itself,
    // so a single small object serves every field.
    auto& result = *OnScreen(Read("Result", R"({ "rect": {}, "components": ["Label", "Image", { "ResultWindowScript": {
      "resultText": "@.", "firstCounter": "@./Units", "secondCounter": "@./Units", "stars": ["@."] } }],
      "children": { "Units": { "components": ["Label"] } } })"))
                        .Find<ResultWindowScript>();
    // The victory comes first to show that the star has its plain colour until a defeat changes
    // it.
    result.SetResult(true, 1, 2);
    EXPECT_EQ(result.stars[0]->color, Color());
    result.SetResult(false, 1, 2);
    EXPECT_EQ(result.stars[0]->color, (Color{0, 0, 0}));
    EXPECT_EQ(result.resultText->text, "<color=#FF0000FF>Defeat</color>");
}

TEST_F(Retired, ARewardFadesOnItsWayAndIsGone)
{
    // A Ref to the cell, so that it turns false once the cell has been destroyed at the end of its
    // way.
    const Ref<RewardItemInfoCell> cell = OnScreen(Content::Template("UI/Items/RewardCell")).Find<RewardItemInfoCell>();
    Pass(0.05f);
    const glm::vec3 start = cell->Object().Position();
    cell->LerpToPositionAndFadeOut(start + glm::vec3(100, 0, 0), 1);
    // Half of the 1 second has passed, so the cell is 50 of its 100 along and its icon at half its
    // opacity. The tolerances leave room for about a twentieth of the time, as frames don't fall
    // exactly on the half.
    Pass(0.5f);
    EXPECT_NEAR(cell->Object().Position().x - start.x, 50, 6);
    EXPECT_NEAR(cell->icon->color.a, 0.5, 0.06);
    // That makes 1.2 seconds, past the end of the way.
    Pass(0.7f);
    EXPECT_FALSE(cell);
}

TEST_F(Retired, AWalkerTellsOfEachCornerAndOfTheEndUnlessItIsStopped)
{
    BaseItemScript& hen = Place("Hen", {0, 0});
    auto& walker = hen.Object().Add<WalkerScript>();
    std::string told;
    walker.speed = 4;
    walker.OnBetweenWalk = [&] { told += "corner "; };
    walker.OnFinishWalk = [&] { told += "end"; };
    // Two stretches of 2 at a speed of 4 take 1 second, which the 1.3 below cover. The first point
    // is told as a corner, the last one as the end.
    walker.Walk({{2, 0, 0}, {2, 0, 2}});
    Pass(1.3f);
    EXPECT_EQ(hen.GetPosition(), glm::vec3(2, 0, 2));
    // This stretch of 4 would take 1 second. Cancelled after half of it, the hen stays near x = 4,
    // and a second later still no other "end" has been told.
    walker.Walk({{6, 0, 2}});
    Pass(0.5f);
    walker.CancelWalk();
    Pass(1);
    EXPECT_NEAR(hen.GetPosition().x, 4, 0.3);
    EXPECT_EQ(told, "corner end");
}
