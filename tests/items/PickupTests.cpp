/*
 * Sends rewards flying and checks how an amount is cut into pieces, when the shown total catches
 * up, and how the labels behave. The fixture borrows the shared manager, gives it a template and a
 * target, and collects the value of each piece as it lands. Nothing lands until Pass() lets time
 * go by, so the tests look once before and once after it.
 */
#include "engine/content/Content.h"
#include "engine/ui/Image.h"
#include "engine/ui/Label.h"
#include "items/Board.h"
#include "items/rewards/Doober.h"
#include "items/rewards/DooberCurrencyViewModel.h"
#include "items/rewards/DooberManager.h"
#include "ui/widgets/ScrollingLabelPanel.h"

namespace
{
/// Rewards on their way to a readout in the middle of the screen.
class Pickups : public Board
{
protected:
    Pickups()
    {
        doobers.dooberTemplate = Content::Template("UI/Items/Doober").Find<Doober>();
        target = &SceneObject::Create("Readout");
    }

    float Fly(int amount, const std::vector<int>& tiers)
    {
        const auto land = [this](int value) { landed.push_back(value); };
        // The last argument is the gap between two pieces, and the returned time is that gap times
        // their number.
        return doobers.SpawnTieredDoobers({0, 0, 0}, 0, amount, tiers, target, 1, land, {}, true, true, 0.01f);
    }

    DooberManager& doobers = *AppInterface::DooberManager;
    Ref<SceneObject> target;
    std::vector<int> landed;
};
}

TEST_F(Pickups, AnAmountFliesInAFewPiecesThatAddUp)
{
    struct
    {
        int amount;
        // The largest tier that fits is taken first, as often as it fits. For 1000: 875 leaves
        // 125, 95 leaves 30, two twelves leave 6, and six ones finish it; 425 and 185 never fit.
        std::vector<int> tiers, pieces;
    } const cases[] = {{20, {7, 1}, {7, 7, 1, 1, 1, 1, 1, 1}},
                       {1000, {875, 425, 185, 95, 12, 1}, {875, 95, 12, 12, 1, 1, 1, 1, 1, 1}},
                       {0, {7, 1}, {}}};
    for (const auto& [amount, tiers, pieces] : cases)
    {
        landed.clear();
        EXPECT_NEAR(Fly(amount, tiers), 0.01f * float(pieces.size()), 1e-5f);
        Pass(3);
        EXPECT_EQ(landed, pieces);
    }
}

TEST_F(Pickups, TheShownAmountWaitsForThemAlsoWhenTheirTargetGoes)
{
    const int before = doobers.Gold->DisplayedValue();
    doobers.SpawnGoldDoobers({0, 0, 0}, 0, 30);
    // The model has the gold at once, and the shown value follows when the pieces land.
    EXPECT_EQ(doobers.Gold->ModelValue(), before + 30);
    EXPECT_EQ(doobers.Gold->DisplayedValue(), before);
    Pass(3);
    EXPECT_EQ(doobers.Gold->DisplayedValue(), before + 30);

    Fly(8, {7, 1});
    Pass(0.3f);
    // The target goes while both pieces, 7 and 1, are in the air. They must report their landing
    // all the same, or their amount would never be shown.
    Destroy(target);
    Pass(0.1f);
    EXPECT_EQ(landed.size(), 2u);
}

TEST_F(Pickups, NoLabelTellsOfNothing)
{
    doobers.SpawnGemDoobers({0, 0, 0}, 0, 0, true);
    EXPECT_TRUE(Scene::FindAll<ScrollingLabelPanel>().empty());
    doobers.SpawnGemDoobers({0, 0, 0}, 0, 1, true);
    // Exactly one label also proves that the zero amount left none that came late.
    EXPECT_EQ(Scene::FindAll<ScrollingLabelPanel>().size(), 1u);
}

TEST_F(Pickups, TheNextAmountOfAPayRisesBelowTheFirst)
{
    doobers.SpawnEnergyDoobers({0, 0, 0}, 0, 4, true);
    doobers.SpawnExpDoobers({0, 0, 0}, DooberManager::DooberLabelDelay, 5, true);
    int framesWithBoth = 0;
    for (int frame = 0; frame < 100; ++frame)
    {
        Pass(0.02f);
        const auto labels = Scene::FindAll<ScrollingLabelPanel>();
        if (labels.size() < 2)
            continue;
        ++framesWithBoth;
        // The gap has to exceed the text size of the first label in each frame where both are up,
        // so that the lines never overlap.
        const float gap = labels[0]->Object().LocalPosition().y - labels[1]->Object().LocalPosition().y;
        ASSERT_GT(gap, labels[0]->label->size);
    }
    // Without this the test would pass if the two labels were never seen together.
    EXPECT_GT(framesWithBoth, 10);
}
