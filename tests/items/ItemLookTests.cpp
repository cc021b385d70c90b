/*
 * Checks how items look and move on screen: glides, billboards, flashes, pulses and objects
 * carried along an arc. Each test starts an effect, runs part of its time with Pass and compares
 * positions, scales or tints on the way. The items' game state stays out of it, as the effects
 * work on the view's RenderQuadsContainer or on a carried object. Several tests read small
 * templates from JSON to set up steps and carriers.
 */
#include "engine/content/TemplateReader.h"
#include "engine/scene/Message.h"
#include "engine/view/Picture.h"
#include "items/Board.h"
#include "items/rewards/Doober3D.h"
#include "items/rewards/Doober3DController.h"
#include "items/storage/StoredItemManager.h"
#include "items/view/BaseItemRendererScript.h"
#include "world/GroundManager.h"

using ItemLook = Board;

TEST_F(ItemLook, AGlideWaitsAFrameAtItsStartAndEndsOnTheItem)
{
    const BaseItemScript& twig = Place("Twig", {4, 4});
    BaseItemRendererScript& view = *twig.Renderer();
    const glm::vec3 start(1, 0, 4);
    view.LerpViewFromPointOverTime(start, 0.5f);
    // The view is put at the start at once but doesn't count as moving until frames run. Of the
    // 0.5 seconds, 0.25 leave it halfway and 0.75 are past the end.
    EXPECT_FALSE(view.IsMovingView());
    EXPECT_EQ(view.RenderQuadsContainer->Position(), start);
    Pass(0.25f);
    EXPECT_TRUE(view.IsMovingView());
    Pass(0.5f);
    EXPECT_FALSE(view.IsMovingView());
    EXPECT_EQ(view.RenderQuadsContainer->Position(), twig.GetPosition());
}

TEST_F(ItemLook, ABillboardIsAllThatIsSeenAndFlashesInTheModelsPlace)
{
    BaseItemRendererScript& view = *Place("Tree", {4, 4}).Renderer();
    view.ReplaceModelsWithBillboard();
    auto shown = view.RenderQuadsContainer->FindAllBelow<Picture>();
    // The search also returns disabled pictures and those under inactive parents, so these are
    // taken out to leave what is seen.
    std::erase_if(shown, [](const Picture* one) { return !one->IsEnabled() || !one->Object().IsActiveInHierarchy(); });
    ASSERT_EQ(shown.size(), 1);
    EXPECT_EQ(shown[0]->Name(), "Billboard");
    EXPECT_GT(shown[0]->size, 0.5f);

    view.DamageFlash();
    // With the model replaced, the flash colour has to land on the billboard. It is back to the
    // default tint within 0.25 seconds.
    EXPECT_EQ(shown[0]->tint, view.damageFlashColor);
    Pass(0.25f);
    EXPECT_EQ(shown[0]->tint, Color());
}

TEST_F(ItemLook, AStepMakesAllOfAKindPulseThatCanBeReached)
{
    SceneObject& step = Instantiate(TemplateReader::Read(
        "Tests/Step", "Step", Json::parse(R"({ "components": [{ "PulseItem": { "itemToPulse": "@Items/Twig" } }] })")));
    // The curve is 1 at both ends and 1.2 in the middle, so a size other than 1 after 0.2 seconds
    // means that a pulse is under way.
    AppInterface::StoredItemManager->storableScaleCurve = {{0, 1}, {0.5f, 1.2f}, {1, 1}};
    Place("Twig", {1, 1});
    Place("Twig", {2, 1});
    Place("Tree", {4, 4});
    Place("Twig", {6, 6});
    // The fourth twig's cell is shaded, which puts it out of reach, so it must keep its size.
    Ground().ShadeNode({6, 6}, false);
    const auto size = [this](glm::ivec2 cell) { return At(cell)->Renderer()->RenderQuadsContainer->Scale().x; };
    TellBelow(step, "Activate");
    Pass(0.2f);
    EXPECT_NE(size({1, 1}), 1);
    EXPECT_EQ(size({1, 1}), size({2, 1}));
    EXPECT_EQ(size({4, 4}), 1);
    EXPECT_EQ(size({6, 6}), 1);
    // One of the pulsing twigs goes in mid-pulse. Stopping must cope with that and still return
    // the other to size 1.
    At({2, 1})->DestroySelf(true, false);
    Pass(0.1f);
    TellBelow(step, "Deactivate");
    Pass(0.2f);
    EXPECT_EQ(size({1, 1}), 1);
}

TEST_F(ItemLook, AnObjectIsCarriedOnAnArcAfterItsDelay)
{
    // The load and the arc are read first because the sender refers to both by path.
    TemplateReader::Read("Tests/Load", "Load", Json::parse(R"({ "components": ["Picture"] })"));
    TemplateReader::Read("Tests/Arc", "Arc", Json::parse(R"({
      "components": [{ "Doober3D": { "DooberObjectAttachPoint": "@./Point", "DooberObjectRoot": "@./Point/Root",
                                     "StartTarget": "@./From", "EndTarget": "@./To", "Duration": 1 } }],
      "children": { "From": {}, "To": {}, "Point": { "children": { "Root": {} } } } })"));
    const SceneObject& sender = Instantiate(TemplateReader::Read("Tests/Sender", "Sender", Json::parse(R"({
      "components": [{ "Doober3DController": { "Doober3DAssets": [{ "Doober3DTemplate": "@Tests/Arc",
        "AttachedObject": "@Tests/Load", "StartTarget": "@./From", "EndTarget": "@./To" }] } }],
      "children": { "From": { "position": [1, 0, 0] }, "To": { "position": [5, 0, 0] } } })")));
    const Ref<SceneObject> load = &sender.FindBelow<Picture>()->Object();
    Pass(0.4f);
    // Still within the delay, the load is scaled to nothing.
    EXPECT_EQ(load->Scale().x, 0);
    Pass(0.6f);
    // At 1.0 seconds the load is around x = 1 + 4 / 2 = 3, midway between the two targets, and
    // lifted by the arc.
    EXPECT_NEAR(load->Position().x, 3, 0.4);
    EXPECT_GT(load->Position().y, 0.9f);

    Doober3D& arc = *sender.FindBelow<Doober3D>();
    // Stopped, the load stays where it is for a whole second. Play then carries it on from there;
    // starting over, delay included, would only bring it to the middle again in that time.
    arc.Stop(true);
    Pass(1);
    EXPECT_NEAR(load->Position().x, 3, 0.4);
    arc.Play(false);
    Pass(1);
    EXPECT_NEAR(load->Position().x, 5, 0.25);
    sender.Find<Doober3DController>()->RemoveDoobers();
    EXPECT_FALSE(sender.FindBelow<Doober3D>());
}
