/*
 * Drives the item info panel as a player would, by selecting, opening, clicking and pressing a
 * key. The panel follows the level's current selection, whereas the question it raises keeps to
 * the item it was asked about. The interface has to be enabled before the panel is opened.
 */
#include "engine/Engine.h"
#include "engine/core/Input.h"
#include "engine/scene/SceneObject.h"
#include "engine/ui/Button.h"
#include "engine/ui/Label.h"
#include "hud/GameOverlayHudMenu.h"
#include "hud/HudWindows.h"
#include "items/Board.h"
#include "items/info/ItemInfoPanel.h"
#include "ui/menus/UIManager.h"
#include "ui/windows/QuestionWindow.h"
#include "world/GameLevel.h"

TEST_F(Board, TheInfoPanelDeletesWhatItAskedAbout)
{
    AppInterface::UIManager->EnableUI();
    BaseItemScript& asked = Place("TomatoSprout", {0, 0});
    BaseItemScript& other = Place("Tomato", {2, 0});
    level->SetSelectedItem(&asked);
    ShowItemOptions();
    auto* panel = ActiveGameOverlayHudMenu()->itemInfoPanel->Find<ItemInfoPanel>();
    EXPECT_TRUE(panel->removeButton->IsActive());

    panel->OnClickRemoveButton();
    auto* window = AppInterface::UIManager->GetMenuOfType<QuestionWindow>();
    ASSERT_TRUE(window);
    // The click has only asked; both items are still there.
    EXPECT_EQ(Everything(), 2);
    // Changing the selection before the answer shows that Yes removes the sprout asked about and
    // not the Tomato now selected.
    level->SetSelectedItem(&other);
    EXPECT_EQ(panel->itemInfoName->text, "Tomato") << "an open panel tells of what is selected now";
    window->yesButton->Click();
    Pass(1);
    EXPECT_EQ(Count("TomatoSprout"), 0);
    EXPECT_EQ(Count("Tomato"), 1);
}

TEST_F(Board, EscapeLetsGoOfWhatIsChosen)
{
    AppInterface::UIManager->EnableUI();
    level->SetSelectedItem(&Place("Tomato", {0, 0}));
    ShowItemOptions();
    const GameOverlayHudMenu& hud = *ActiveGameOverlayHudMenu();
    Pass(0.5f);
    ASSERT_TRUE(hud.itemInfoPanel->IsActive());
    InputState escape;
    escape.keys = {Key::Back};
    // The key is down for this one step; the frames after it run without input.
    Engine::Step(0.1f, escape);
    Pass(0.1f);
    EXPECT_FALSE(level->SelectedItem);
    EXPECT_FALSE(hud.itemInfoPanel->IsActive());
}
