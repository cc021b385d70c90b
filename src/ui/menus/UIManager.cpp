/*
 * Sets up two menu stacks on its own object and sends windows, loading screens and floating labels
 * to the screen. Initialize has to run first, because nearly everything else goes through the
 * stacks it makes. Loading screens live on the system stack; the questions about what is open look
 * at the normal one. Labels belong to neither stack: they are children of this object and are
 * cleaned up separately.
 */
#include "ui/menus/UIManager.h"

#include "engine/core/Clock.h"
#include "engine/platform/Screen.h"
#include "engine/ui/Label.h"
#include "engine/ui/UiCanvas.h"
#include "engine/ui/UiGroup.h"
#include "engine/view/Camera.h"
#include "frame/AppInterface.h"
#include "frame/config/GameConfig.h"
#include "frame/levels/SceneEnteringMenu.h"
#include "ui/binding/StringExtensions.h"
#include "ui/widgets/ScrollingLabelPanel.h"

REGISTER_TYPE(UIManager)

// ---- Set-up

void UIManager::Initialize()
{
    _systemStack = &Object().Add<MenuManager>();
    _systemStack->SetMenuParent(systemMenuStack);
    _normalStack = &Object().Add<MenuManager>();
    _normalStack->SetMenuParent(menuStack);

    // Called once by hand, because the event only reports later changes of size.
    MatchScreen();
    Screen::Resized.Add(this, &UIManager::MatchScreen);
    if (screenSpaceItemUIParent)
        _screenSpaceItemUI = screenSpaceItemUIParent->Find<UiGroup>();
}

/// A wide screen keeps the height of everything, a narrower one shares the loss.
void UIManager::MatchScreen()
{
    const glm::ivec2 screen(Screen::Size());
    // Both sides are integers, so the ratio is cut to a whole number: 1920 x 1080 gives 1 and a
    // match of 0.5, 2400 x 1080 gives 2 and a match of 1. The check for a height above 0 also
    // prevents a division by zero.
    if (auto* canvas = Find<UiCanvas>(); canvas && screen.y > 0)
        canvas->SetMatch(screen.x / screen.y < 2 ? 0.5f : 1);
}

void UIManager::EnableUI()
{
    Open("DummyTouchBlockingMenu", Sound::None);
    _hud = Open("GameOverlayWindow", Sound::None);
    // Without a config the game counts as not for players, and the debug menu appears.
    const bool isForPlayers = AppInterface::Config && AppInterface::Config->IsProduction();
    if (!isForPlayers && debugMenu)
        Instantiate(*debugMenu, &Object());
}

void UIManager::ShowGameOverlayWindow()
{
    if (_hud)
        _hud->Object().SetActive(true);
}

void UIManager::HideGameOverlayWindow()
{
    // Only switches the object off. The HUD isn't taken from the stack, so _hud stays usable and
    // showing it again needs no new window.
    if (_hud)
        _hud->Object().SetActive(false);
}

void UIManager::ShowItemUI(bool shown)
{
    if (_screenSpaceItemUI)
        _screenSpaceItemUI->Show(shown);
}

void UIManager::ClearUnusedResourceCache()
{
    _normalStack->ClearUnusedResourceCache(true);
    _systemStack->ClearUnusedResourceCache(true);
}

// ---- What is open

DefaultMenu* UIManager::GetMenuOfType(const TypeInfo& type) const
{
    const auto stack = _normalStack->MenuStack();
    // MenuStack lists the bottom menu first, so walking it backwards finds the topmost match.
    for (auto menu = stack.rbegin(); menu != stack.rend(); ++menu)
        if (auto* window = dynamic_cast<DefaultMenu*>(*menu); window && TypeInfo::Of(*window).IsA(type))
            return window;
    return nullptr;
}

DefaultMenu* UIManager::GetMenuWithName(std::string_view part) const
{
    const auto stack = _normalStack->MenuStack();
    for (auto menu = stack.rbegin(); menu != stack.rend(); ++menu)
        if ((*menu)->MenuObject().Name().find(part) != std::string::npos)
            return dynamic_cast<DefaultMenu*>(*menu);
    // The first name that contains the part ends the search. If that menu is no DefaultMenu the
    // answer is null, even when a lower one would fit.
    return nullptr;
}

bool UIManager::IsMenuTypeShown(const TypeInfo& type) const
{
    const auto stack = _normalStack->MenuStack();
    // typeid of the dereferenced menu gives its actual class, so a derived window doesn't count
    // here, while GetMenuOfType accepts it.
    return std::any_of(stack.begin(), stack.end(), [&](IMenu* menu) { return typeid(*menu) == *type.type; });
}

bool UIManager::AnyNonOverlayWindowOpen() const
{
    const auto stack = _normalStack->MenuStack();
    // For an empty stack all_of is true, so the answer is no.
    return !std::all_of(stack.begin(), stack.end(), [](IMenu* menu) { return menu->IsOverlay(); });
}

void UIManager::CloseAllNonOverlayWindows()
{
    // MenuStack returns a copy, so windows may leave the stack while this loop runs.
    for (IMenu* menu : _normalStack->MenuStack())
        if (auto* window = dynamic_cast<DefaultMenu*>(menu); window && !menu->IsOverlay())
            window->CloseMenu();
    // Labels are in no stack and would otherwise outlast the windows.
    for (ScrollingLabelPanel* label : Scene::FindAll<ScrollingLabelPanel>())
        Destroy(&label->Object());
}

// ---- Loading screens

SceneEnteringMenu* UIManager::ShowTransitionWindow(const SceneObject* prefab)
{
    return _systemStack->CreateAndAddMenu<SceneEnteringMenu>(prefab);
}

void UIManager::ShowLoadingScreen(const SceneObject* prefab)
{
    // WillBeInStack also covers a screen whose push is still queued, so two calls in a row don't
    // make two screens. CloseLoadingScreen leaves _loadingScreen set; this check is what lets a
    // closed one be replaced.
    const bool isInUse = _loadingScreen && _systemStack->WillBeInStack(_loadingScreen);
    if (!isInUse)
        _loadingScreen = ShowTransitionWindow(prefab);
}

void UIManager::ShowInitialLoadingScreen()
{
    ShowLoadingScreen(initialLoadingScreen);
}

void UIManager::ShowLevelLoadingScreen()
{
    ShowLoadingScreen(transitionToExpeditionWindow);
}

void UIManager::CloseLoadingScreen()
{
    if (_loadingScreen)
        _loadingScreen->CloseMenu();
}

void UIManager::UpdateLoadingScreen(const std::string& message, const std::function<float()>& progress)
{
    if (_loadingScreen)
        _loadingScreen->ShowLoadingScreen(message, progress);
}

// ---- Labels

ScrollingLabelPanel& UIManager::MakeLabel(const ScrollingLabelPanel& prefab, const std::string& text,
                                          const Sprite& icon, const Action& buttonClick)
{
    ScrollingLabelPanel& panel = Instantiate(prefab, &Object());
    panel.Populate(text, icon, buttonClick);
    return panel;
}

Routine UIManager::SpawnLater(float delay, Action spawn)
{
    // Both parameters are taken by value and so live in the coroutine while it waits. References
    // to the caller's objects could be gone by then.
    co_await Seconds(delay);
    spawn();
}

void UIManager::SpawnFadingAlertLabel(const std::string& text, const Sprite& icon, const Action& buttonClick,
                                      float delay)
{
    if (delay > 0)
    {
        // The capture copies the text, icon and action for the same reason. The inner call leaves
        // the delay at its default of 0, so it spawns at once instead of waiting again.
        Run(SpawnLater(delay, [=, this] { SpawnFadingAlertLabel(text, icon, buttonClick); }));
        return;
    }
    ScrollingLabelPanel& panel = MakeLabel(*fadingAlertLabel, text, icon, buttonClick);
    constexpr float timeToReadAndTap = 4;
    panel.ScrollDistance = 0;
    if (buttonClick)
        panel.HoldTime = timeToReadAndTap;
    panel.PlayScrollingAnimation(true);
    // A window that opens later has its own to say, and its title stands where the label does.
    const auto giveWay = [&panel, frame = Clock::frame, windows = _normalStack->MenuStack().size()](MenuManager& stack)
    {
        // TopMenuChanged also fires when the top menu is removed, hence the comparison of sizes.
        // With two windows at the start, a third one opened in a later frame destroys the label;
        // closing one and opening another, back to two, doesn't. A push in the label's own frame
        // is ignored, so a window opened together with the label leaves it alone.
        if (Clock::frame > frame && stack.MenuStack().size() > windows)
            Destroy(&panel.Object());
    };
    // The handler refers to the panel directly and must not outlive it, so the panel is the
    // subscriber, not this manager.
    _normalStack->TopMenuChanged.Add(static_cast<Referable*>(&panel), giveWay);
}

ScrollingLabelPanel* UIManager::SpawnNonFadingAlertLabel(const std::string& text, const Sprite& icon,
                                                         const Action& buttonClick)
{
    ScrollingLabelPanel& panel = MakeLabel(*nonFadingAlertLabel, text, icon, buttonClick);
    panel.ScrollDistance = 0;
    panel.PlayScrollingAnimation(false);
    return &panel;
}

void UIManager::SpawnScrollingLabelInWorld(const std::string& text, const glm::vec3& position, bool posIsScreenSpace,
                                           float delay, const std::string& textStyle)
{
    if (delay > 0)
    {
        Run(SpawnLater(delay,
                       [=, this] { SpawnScrollingLabelInWorld(text, position, posIsScreenSpace, 0, textStyle); }));
        return;
    }
    const Camera* camera = Camera::Main();
    // Only a position in the world needs the camera. Without one such a label is dropped silently,
    // while a screen position still works.
    if (!posIsScreenSpace && !camera)
        return;
    constexpr glm::vec3 aboveItems(0, 1.7f, 0); // so that it doesn't hide what it is about
    // A world position of (3, 0, 5) is projected from (3, 1.7, 5). A screen position is used
    // unraised, and its z is ignored.
    const glm::vec2 pixel = posIsScreenSpace ? position : camera->WorldToScreen(position + aboveItems);
    ScrollingLabelPanel& panel = MakeLabel(*smallScrollingLabel, text, {}, {});
    panel.Object().SetPosition({pixel, 0});
    if (!textStyle.empty())
        panel.label->SetStyle(textStyle);
    panel.ScrollDistance = 60;
    panel.PlayScrollingAnimation(true);
}

void UIManager::SpawnRareRewardLabel(const glm::vec3& position, float delay, bool fromUI)
{
    // The text is localized now, before any delay, and fromUI decides whether the position is read
    // as pixels.
    SpawnScrollingLabelInWorld(StringExtensions::GetLocalizedString("Rare Bonus!"), position, fromUI, delay,
                               rareRewardTextStyle);
}
