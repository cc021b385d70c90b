// What the UIManager does with the HUD.

#include "engine/platform/MemoryUse.h"
#include "engine/ui/UiCanvas.h"
#include "frame/AppInterface.h"
#include "frame/config/GameConfig.h"
#include "hud/DummyTouchBlockingMenu.h"
#include "hud/GameOverlayHudMenu.h"
#include "items/info/ItemInfoPanel.h"
#include "items/rewards/MergeHelperManager.h"
#include "store/reporting/CrashReportLauncher.h"
#include "ui/menus/UIManager.h"
#include "ui/widgets/ScrollingLabelPanel.h"
#include "world/GameLevel.h"
#include "world/travel/SceneTransitionManager.h"

namespace
{
/// The HUD and the touch blocker belong to the screen itself.
bool IsOverlay(IMenu* menu)
{
    // A cast that fails gives null, and so does a cast of no menu, so a null entry counts as an
    // ordinary window. Types derived from the two count as overlays too.
    return dynamic_cast<GameOverlayHudMenu*>(menu) || dynamic_cast<DummyTouchBlockingMenu*>(menu);
}

// Leaves one breadcrumb for the menu that is now on top. Both memory figures come from a single
// reading, so they describe the same moment; a missing level is written as "null".
void NoteForCrashReports(IMenu& top)
{
    const MemoryUse memory = MemoryUse::Now();
    const CrashEntries entries{{"menu", top.MenuObject().Name()},
                               {"game_level", GameLevel::Current ? GameLevel::Current->Name() : "null"},
                               {"item_count", std::to_string(GameLevel::ItemCount())},
                               {"used_memory", std::to_string(MemoryUse::Megabytes(memory.used))},
                               {"heap_memory", std::to_string(MemoryUse::Megabytes(memory.total))}};
    CrashReportLauncher::Client().LeaveBreadcrumb({"TopMenuChanged", Breadcrumb::Kind::Navigation, entries});
}
}

void UIManager::EnableUI()
{
    if (auto* blocker = CreateAndAddMenuFromResource<DummyTouchBlockingMenu>("DummyTouchBlockingMenu"))
        blocker->InitalizeWithMenuManager(*_normalStack);
    // The callback gives the HUD the canvas that this manager finds. `_hud` can stay none when the
    // window could not be made, which is why the methods below test it.
    _hud = CreateAndAddMenuFromResource<GameOverlayHudMenu>(
        "GameOverlayWindow", false, [this](GameOverlayHudMenu& hud) { hud.canvas = Find<UiCanvas>(); });
    if (AppInterface::SceneTransitionManager)
        AppInterface::SceneTransitionManager->ChangedLevel.Add(this, &UIManager::ClearUnusedResourceCache);
    // Without a config the build counts as one not for players, so the debug menu is made if there
    // is one.
    const bool isForPlayers = AppInterface::Config && AppInterface::Config->IsProduction();
    if (!isForPlayers && debugMenu)
        Instantiate(*debugMenu, &Object());
}

void UIManager::TopMenuChanged(MenuManager& stack)
{
    // back() below needs at least one menu on the stack.
    if (stack.MenuStack().empty())
        return;
    // The helper hears of the normal stack alone, and its count includes the overlays. Changes of
    // other stacks still leave a breadcrumb.
    if (&stack == _normalStack && AppInterface::MergeHelperManager)
        AppInterface::MergeHelperManager->MenuChanged(int(stack.MenuStack().size()));
    if (CrashReportLauncher::CrashReportingEnabled())
        NoteForCrashReports(*stack.MenuStack().back());
}

bool UIManager::AnyNonOverlayWindowOpen() const
{
    const auto stack = _normalStack->MenuStack();
    // all_of is true for an empty stack, so no menus means false; the HUD, the blocker and one
    // window give true.
    return !std::all_of(stack.begin(), stack.end(), IsOverlay);
}

void UIManager::CloseAllNonOverlayWindows()
{
    for (IMenu* menu : _normalStack->MenuStack())
        if (auto* window = dynamic_cast<DefaultMenu*>(menu); window && !IsOverlay(menu))
            window->CloseMenu();
    // These labels are looked up in the scene and not on the menu stack, so the loop above does
    // not reach them.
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

// Only switches the object off. `_hud` stays set, so ShowGameOverlayWindow can bring the same HUD
// back.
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
    // The panel is switched on first; without an ItemInfoPanel in it, it shows with no options
    // asked for.
    if (auto* panel = _hud->itemInfoPanel->Find<ItemInfoPanel>())
        panel->ShowOptions();
}

void UIManager::HideItemOptions()
{
    if (_hud && _hud->Object().IsActive() && _hud->itemInfoPanel)
        _hud->itemInfoPanel->SetActive(false);
}
