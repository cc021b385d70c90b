// The ways in which windows open, and the windows that belong to no feature. The others open in their own rooms.

#include "frame/levels/SceneEnteringMenu.h"
#include "ui/SoundManager.h"
#include "ui/binding/GenericView.h"
#include "ui/binding/StringExtensions.h"
#include "ui/menus/UIManager.h"
#include "ui/windows/QuestionWindow.h"

// The sound plays before the window is made, so it is heard even if that fails. Null comes back
// when the template doesn't carry exactly one DefaultMenu and one IMenu; a name without a template
// makes the resource cache throw instead.
DefaultMenu* UIManager::Open(const std::string& name, Sound sound)
{
    if (sound == Sound::Tap)
        ::SoundManager::Play(&::SoundManager::MenuTap);
    return CreateAndAddMenuFromResource<DefaultMenu>(name);
}

DefaultMenu* UIManager::OpenFor(const std::string& name, const ObjectRef& shown, Sound sound)
{
    if (sound == Sound::Tap)
        ::SoundManager::Play(&::SoundManager::MenuTap);
    // The initializer runs inside this call, so capturing `shown` by reference holds. It also runs
    // before the window's first notice, so the view has its target by then. A window without a
    // view opens all the same and `shown` goes unused.
    return CreateAndAddMenuFromResource<DefaultMenu>(name, false,
                                                     [&](DefaultMenu& window)
                                                     {
                                                         if (auto* view = window.Find<GenericViewBase>())
                                                             view->SetManualTarget(shown);
                                                     });
}

// ---- Questions

QuestionWindow* UIManager::CreateQuestionMenu(bool useSystemMenu, const QuestionInitializer& initializer)
{
    auto* window = CreateAndAddMenuFromResource<QuestionWindow>("QuestionWindow", useSystemMenu, initializer);
    // Set after the initializer has run, so on the system stack this replaces any back button
    // action chosen there.
    if (window && useSystemMenu)
        window->backButtonAction = DefaultMenu::BackButtonAction::Consume;
    return window;
}

QuestionWindow* UIManager::ShowQuestionWindow(const std::string& title, const std::string& question,
                                              const Action& yesAction, const Action& noAction, bool useSystemMenu,
                                              const QuestionInitializer& initializer)
{
    QuestionWindow* window = CreateQuestionMenu(useSystemMenu, initializer);
    // Title and question go through localization here, so callers pass the unlocalized strings.
    // Populate comes after the initializer and after the window was handed to its stack.
    if (window)
        window->Populate(StringExtensions::GetLocalizedString(title), StringExtensions::GetLocalizedString(question),
                         yesAction, noAction);
    return window;
}

QuestionWindow* UIManager::ShowAlertWindow(const std::string& title, const std::string& info, const Action& okAction,
                                           bool useSystemMenu, const QuestionInitializer& initializer)
{
    QuestionWindow* window = CreateQuestionMenu(useSystemMenu, initializer);
    if (window)
        window->Populate(StringExtensions::GetLocalizedString(title), StringExtensions::GetLocalizedString(info),
                         okAction);
    return window;
}

// ---- The other windows

DefaultMenu* UIManager::ShowTermsOfServiceMenu()
{
    // `true` puts it on the system stack, so GetMenuOfType and the other queries on the normal
    // stack don't find it.
    return CreateAndAddMenuFromResource<DefaultMenu>("TOSFader", true);
}
DefaultMenu* UIManager::ShowLicensesMenu()
{
    return Open("LicenseMenu");
}
SceneEnteringMenu* UIManager::ShowSceneEnteringWindow(const Action& intermediateCallback)
{
    constexpr float secondsShown = 2;
    auto* window = CreateAndAddMenuFromResource<SceneEnteringMenu>("SceneEnteringWindow");
    if (!window)
        return nullptr;
    if (intermediateCallback)
        window->OnIntermediate.Add(static_cast<Referable*>(window), intermediateCallback);
    // The two seconds count from this call. The routine runs on this manager, and the caller gets
    // the window back at once.
    Run(CloseMenuAfterTime(window, secondsShown));
    return window;
}

Routine UIManager::CloseMenuAfterTime(Ref<DefaultMenu> menu, float seconds)
{
    co_await Seconds(seconds);
    // During the wait the window may have been destroyed, which empties the Ref, or have left the
    // normal stack. In both cases there is nothing to remove. Otherwise it is taken from the stack
    // and destroyed.
    if (menu && menu->MenuManager() == _normalStack)
        _normalStack->RemoveMenu(menu, true);
}
