#include "engine/content/TemplateReader.h"
#include "engine/view/Picture.h"
#include "items/Board.h"
#include "items/rewards/Doober3D.h"
#include "items/rewards/Doober3DController.h"
#include "items/view/BaseItemRendererScript.h"

using ItemLook = Board;

TEST_F(ItemLook, AGlideWaitsAFrameAtItsStartAndEndsOnTheItem)
{
    const BaseItemScript& twig = Place("Twig", {4, 4});
    BaseItemRendererScript& view = *twig.Renderer();
    const glm::vec3 start(1, 0, 4);
    view.LerpViewFromPointOverTime(start, 0.5f);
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
    std::erase_if(shown, [](const Picture* one) { return !one->IsEnabled() || !one->Object().IsActiveInHierarchy(); });
    ASSERT_EQ(shown.size(), 1);
    EXPECT_EQ(shown[0]->Name(), "Billboard");
    EXPECT_GT(shown[0]->size, 0.5f);

    view.DamageFlash();
    EXPECT_EQ(shown[0]->tint, view.damageFlashColor);
    Pass(0.25f);
    EXPECT_EQ(shown[0]->tint, Color());
}

TEST_F(ItemLook, AnObjectIsCarriedOnAnArcAfterItsDelay)
{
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
    EXPECT_EQ(load->Scale().x, 0);
    Pass(0.6f);
    EXPECT_NEAR(load->Position().x, 3, 0.4);
    EXPECT_GT(load->Position().y, 0.9f);

    Doober3D& arc = *sender.FindBelow<Doober3D>();
    arc.Stop(true);
    Pass(1);
    EXPECT_NEAR(load->Position().x, 3, 0.4);
    arc.Play(false);
    Pass(1);
    EXPECT_NEAR(load->Position().x, 5, 0.25);
    sender.Find<Doober3DController>()->RemoveDoobers();
    EXPECT_FALSE(sender.FindBelow<Doober3D>());
}
