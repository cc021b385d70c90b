#pragma once

#include "engine/core/DateTime.h"
#include "engine/core/Sprite.h"
#include "frame/IManager.h"
#include "ui/menus/DefaultMenu.h"
#include "ui/menus/MenuManager.h"

#include <glm/vec3.hpp>

class QuestionWindow;
class SceneEnteringMenu;
class ScrollingLabelPanel;
class UiGroup;

/// Opens windows and answers what is open. The system stack holds what must stay above everything (loading screens,
/// system questions), the normal one the HUD and the game's windows.
class UIManager : public Component, public IManager
{
public:
    // What the template of the interface's root says.
    Ref<SceneObject> systemMenuStack, menuStack; // parents of the windows
    Ref<SceneObject> darkenedBackground;
    Ref<SceneObject> screenSpaceItemUIParent;
    Ref<SceneObject> initialLoadingScreen, transitionToExpeditionWindow;
    Ref<SceneObject> compendiumMenu, debugMenu, uiPointerPrefab, buyVFXObject;
    Ref<ScrollingLabelPanel> fadingAlertLabel, nonFadingAlertLabel, smallScrollingLabel;
    Sprite expIcon, coinIcon, gemIcon, energyIcon, eventPointIcon, adIcon;
    std::string eventPointTextStyle, rareRewardTextStyle;

    void Initialize() override;
    /// Brings the HUD to the screen. Start-up does this last.
    void EnableUI();

    // Any window, by the name of its template under MenuPrefabs or from a template that the caller holds. None when it
    // could not be made.
    enum class Sound
    {
        None,
        Tap
    };
    DefaultMenu* Open(const std::string& name, Sound sound = Sound::Tap);
    /// The view at the window's root shows the object, and the views below it its members.
    DefaultMenu* OpenFor(const std::string& name, const ObjectRef& shown, Sound sound = Sound::None);
    template<class T>
    T* CreateAndAddMenuFromResource(const std::string& name, bool useSystemMenu = false,
                                    const std::function<void(T&)>& initializer = {})
    {
        MenuManager& stack = useSystemMenu ? *_systemStack : *_normalStack;
        return stack.CreateAndAddMenuFromResource<T>("MenuPrefabs/" + name, initializer);
    }
    template<class T>
    T* CreateAndAddMenu(const T& prefab)
    {
        return _normalStack->CreateAndAddMenu(&prefab);
    }

    // What is open on the normal stack. The topmost one that fits, or none.
    template<class T>
    T* GetMenuOfType() const;
    DefaultMenu* GetMenuOfType(const TypeInfo& type) const;
    DefaultMenu* GetMenuWithName(std::string_view part) const;
    /// Exactly this class, none that derives from it.
    bool IsMenuTypeShown(const TypeInfo& type) const;
    bool AnyNonOverlayWindowOpen() const;
    void CloseAllNonOverlayWindows();
    MenuManager* NormalStack() const { return _normalStack; }
    MenuManager* SystemStack() const { return _systemStack; }

    DefaultMenu* Hud() const { return _hud; }
    void ShowGameOverlayWindow();
    void HideGameOverlayWindow();
    /// What items of the world show on the screen: their timers and prices.
    void ShowItemUI(bool shown);

    // Questions. The actions run before the window closes; each may be empty.
    using Action = std::function<void()>;
    using QuestionInitializer = std::function<void(QuestionWindow&)>;
    QuestionWindow* CreateQuestionMenu(bool useSystemMenu = false, const QuestionInitializer& initializer = {});
    QuestionWindow* ShowQuestionWindow(const std::string& title, const std::string& question, const Action& yesAction,
                                       const Action& noAction, bool useSystemMenu = false,
                                       const QuestionInitializer& initializer = {});
    QuestionWindow* ShowAlertWindow(const std::string& title, const std::string& info, const Action& okAction = {},
                                    bool useSystemMenu = false, const QuestionInitializer& initializer = {});

    // The windows of the interface itself. Those of a feature open in its room (kitchen/KitchenWindows.h).
    DefaultMenu* ShowTermsOfServiceMenu();
    DefaultMenu* ShowLicensesMenu();
    /// A curtain before a level that opens; the callback runs while it covers everything.
    SceneEnteringMenu* ShowSceneEnteringWindow(const Action& intermediateCallback);

    // Loading screens. One is in use at most.
    SceneEnteringMenu* ShowTransitionWindow(const SceneObject* prefab);
    void ShowInitialLoadingScreen();
    void ShowLevelLoadingScreen();
    void CloseLoadingScreen();
    /// `progress` (0 to 1) fills its bar; without one the bar is hidden.
    void UpdateLoadingScreen(const std::string& message, const std::function<float()>& progress = {});

    // Texts that float over everything for a moment. `text` is shown as it is.
    void SpawnFadingAlertLabel(const std::string& text, const Sprite& icon = {}, const Action& buttonClick = {},
                               float delay = 0);
    /// Stays until its owner fades it out.
    ScrollingLabelPanel* SpawnNonFadingAlertLabel(const std::string& text, const Sprite& icon = {},
                                                  const Action& buttonClick = {});
    void SpawnScrollingLabelInWorld(const std::string& text, const glm::vec3& position, bool posIsScreenSpace = false,
                                    float delay = 0, const std::string& textStyle = {});
    void SpawnRareRewardLabel(const glm::vec3& position, float delay = 0, bool fromUI = false);

    void ClearUnusedResourceCache();

    DESCRIBE(UIManager, (Component),
             (systemMenuStack, menuStack, darkenedBackground, screenSpaceItemUIParent, initialLoadingScreen,
              transitionToExpeditionWindow, compendiumMenu, debugMenu, uiPointerPrefab, buyVFXObject,
              fadingAlertLabel, nonFadingAlertLabel, smallScrollingLabel, expIcon, coinIcon, gemIcon, energyIcon,
              eventPointIcon, adIcon, eventPointTextStyle, rareRewardTextStyle))

private:
    void OnLowMemory() override { ClearUnusedResourceCache(); }
    void MatchScreen();

    void ShowLoadingScreen(const SceneObject* prefab);
    ScrollingLabelPanel& MakeLabel(const ScrollingLabelPanel& prefab, const std::string& text, const Sprite& icon,
                                   const Action& buttonClick);
    Routine SpawnLater(float delay, Action spawn);
    Routine CloseMenuAfterTime(Ref<DefaultMenu> menu, float seconds);

    Ref<MenuManager> _systemStack, _normalStack;
    Ref<DefaultMenu> _hud;
    Ref<SceneEnteringMenu> _loadingScreen;
    Ref<UiGroup> _screenSpaceItemUI;
};

template<class T>
T* UIManager::GetMenuOfType() const
{
    const auto stack = _normalStack->MenuStack();
    for (auto menu = stack.rbegin(); menu != stack.rend(); ++menu)
        if (auto* found = dynamic_cast<T*>(*menu))
            return found;
    return nullptr;
}
