// What the UIManager does with the HUD.

#include "engine/ui/UiCanvas.h"
#include "frame/AppInterface.h"
#include "frame/config/GameConfig.h"
#include "hud/DummyTouchBlockingMenu.h"
#include "hud/GameOverlayHudMenu.h"
#include "items/info/ItemInfoPanel.h"
#include "items/rewards/MergeHelperManager.h"
#include "ui/menus/UIManager.h"
#include "ui/widgets/ScrollingLabelPanel.h"
#include "world/travel/SceneTransitionManager.h"

namespace
{
/// The HUD and the touch blocker belong to the screen itself.
bool IsOverlay(IMenu* menu)
{
    return dynamic_cast<GameOverlayHudMenu*>(menu) || dynamic_cast<DummyTouchBlockingMenu*>(menu);
}
}

void UIManager::EnableUI()
{
    if (auto* blocker = CreateAndAddMenuFromResource<DummyTouchBlockingMenu>("DummyTouchBlockingMenu"))
        blocker->InitalizeWithMenuManager(*_normalStack);
    _hud = CreateAndAddMenuFromResource<GameOverlayHudMenu>(
        "GameOverlayWindow", false, [this](GameOverlayHudMenu& hud) { hud.canvas = Find<UiCanvas>(); });
    if (AppInterface::SceneTransitionManager)
        AppInterface::SceneTransitionManager->ChangedLevel.Add(this, &UIManager::ClearUnusedResourceCache);
    const bool isForPlayers = AppInterface::Config && AppInterface::Config->IsProduction();
    if (!isForPlayers && debugMenu)
        Instantiate(*debugMenu, &Object());
}

void UIManager::TopMenuChanged(MenuManager& stack)
{
    if (stack.MenuStack().empty())
        return;
    if (&stack == _normalStack && AppInterface::MergeHelperManager)
        AppInterface::MergeHelperManager->MenuChanged(int(stack.MenuStack().size()));
    // LATER(reports): leave a breadcrumb "TopMenuChanged" for crash reports
}

bool UIManager::AnyNonOverlayWindowOpen() const
{
    const auto stack = _normalStack->MenuStack();
    return !std::all_of(stack.begin(), stack.end(), IsOverlay);
}

void UIManager::CloseAllNonOverlayWindows()
{
    for (IMenu* menu : _normalStack->MenuStack())
        if (auto* window = dynamic_cast<DefaultMenu*>(menu); window && !IsOverlay(menu))
            window->CloseMenu();
    for (ScrollingLabelPanel* label : Scene::FindAll<ScrollingLabelPanel>())
        Destroy(&label->Object());
}

GameOverlayHudMenu* UIManager::ActiveGameOverlayHudMenu() const
{
    return _hud;
}

void UIManager::ShowGameOverlayWindow()
{
    if (_hud)
        _hud->Object().SetActive(true);
}

void UIManager::HideGameOverlayWindow()
{
    if (_hud)
        _hud->Object().SetActive(false);
}

void UIManager::ShowItemOptions()
{
    if (!_hud || !_hud->Object().IsActive() || !_hud->itemInfoPanel)
        return;
    _hud->itemInfoPanel->SetActive(true);
    if (auto* panel = _hud->itemInfoPanel->Find<ItemInfoPanel>())
        panel->ShowOptions();
}

void UIManager::HideItemOptions()
{
    if (_hud && _hud->Object().IsActive() && _hud->itemInfoPanel)
        _hud->itemInfoPanel->SetActive(false);
}
