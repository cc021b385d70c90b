// Conditions on taps, windows and time.

#include "engine/core/Clock.h"
#include "engine/core/Input.h"
#include "engine/scene/ObjectUniqueName.h"
#include "items/design/DesignWindow.h"
#include "quests/LevelItems.h"
#include "quests/conditions/QSPersistedTutorialCondition.h"
#include "ui/menus/UIManager.h"
#include "ui/widgets/UIPointer.h"
#include "world/GroundManager.h"

namespace
{
// Compares by the class of the menu on the prefab, so two prefabs that share a class count as the
// same window. An empty reference, or a prefab without a menu, gives false.
bool IsWindowOfItsClassShown(const SceneObject* windowPrefab)
{
    const DefaultMenu* window = windowPrefab ? windowPrefab->Find<DefaultMenu>() : nullptr;
    return window && AppInterface::UIManager->IsMenuTypeShown(TypeInfo::Of(*window));
}

class ClickCondition : public TutorialCondition
{
public:
    static constexpr const char* kLocalizationKey_Default_Description = "Tap the screen.";

    DESCRIBE(ClickCondition, (TutorialCondition), ())

private:
    // Nothing is remembered here: a tap counts only if the check falls into the moment in which
    // the input reports it.
    bool CheckConditions() override { return Input::PointerWentDown(); }
    std::string DefaultDescription() const override { return Localized(kLocalizationKey_Default_Description); }
};
REGISTER_TYPE(ClickCondition)

class CloseWindowsCondition : public TutorialCondition
{
public:
    DESCRIBE(CloseWindowsCondition, (TutorialCondition), ())

private:
    // Looks at the present state, so it is met at once when no window is open. Overlays do not
    // hold it up.
    bool CheckConditions() override { return !AppInterface::UIManager->AnyNonOverlayWindowOpen(); }
};
REGISTER_TYPE(CloseWindowsCondition)

class WindowOpenCondition : public TutorialCondition
{
public:
    Ref<SceneObject> windowPrefab;

    DESCRIBE(WindowOpenCondition, (TutorialCondition), (windowPrefab))

private:
    bool CheckConditions() override { return IsWindowOfItsClassShown(windowPrefab); }
};
REGISTER_TYPE(WindowOpenCondition)

class WindowNotOpenCondition : public TutorialCondition
{
public:
    Ref<SceneObject> windowPrefab;

    DESCRIBE(WindowNotOpenCondition, (TutorialCondition), (windowPrefab))

private:
    // The plain opposite of WindowOpenCondition, so it is met when no prefab is set.
    bool CheckConditions() override { return !IsWindowOfItsClassShown(windowPrefab); }
};
REGISTER_TYPE(WindowNotOpenCondition)

/// Wants a window opened, and points at its button, or at the item that opens it. One that counts ahead remembers that
/// it was open.
class OpenWindowCondition : public QSPersistedTutorialCondition
{
public:
    static constexpr const char* kLocalizationKey_Default_Description = "Open the {0}.";

    Ref<DefaultMenu> menuToOpen;
    // When empty, the base class decides about the find button and what it does.
    std::string uniqueButtonName;
    std::string menuName;

    DESCRIBE(OpenWindowCondition, (TutorialCondition), (menuToOpen, uniqueButtonName, menuName))

private:
    void Listen() override
    {
        Hear(AppInterface::UIManager->NormalStack()->TopMenuChanged,
             [this](MenuManager&)
             {
                 // Keeps a window that was opened before the step's turn, even if it is closed
                 // again by then. The amount is set to 1 instead of raised, so opening it twice
                 // makes no difference.
                 if (countsAhead && IsOpen())
                     ExecuteSetAmountDoAction(1);
             });
    }
    // Without countsAhead the condition holds only while the window is open, and closing it makes
    // the answer false again.
    bool IsMet() const override { return IsOpen() || (countsAhead && Amount() > 0); }
    // The amount may still be 0 while the window is open, so progress is taken from the check
    // itself: 1 when met, otherwise 0.
    int Progress() override { return CheckConditions(); }
    bool IsOpen() const
    {
        if (!menuToOpen)
            return false;
        // Windows without a class of their own differ by name only.
        if (&TypeInfo::Of(*menuToOpen) == &TypeInfo::Of<DefaultMenu>())
            return AppInterface::UIManager->GetMenuWithName(menuToOpen->Name()) != nullptr;
        return AppInterface::UIManager->GetMenuOfType(TypeInfo::Of(*menuToOpen)) != nullptr;
    }
    bool ShouldShowFindButton() const override
    {
        // A named button can be pointed at only while it exists, so the find button comes and goes
        // with it.
        return uniqueButtonName.empty() ? TutorialCondition::ShouldShowFindButton()
                                        : ObjectUniqueName::GetObject(uniqueButtonName) != nullptr;
    }
    void FindInLevel() override
    {
        if (uniqueButtonName.empty())
            return TutorialCondition::FindInLevel();
        SceneObject* button = ObjectUniqueName::GetObject(uniqueButtonName);
        // The test also keeps a second press on the find button from adding another arrow while
        // the first still hangs there.
        if (button && !button->FindBelow<UIPointer>()) // the story may point there already
            _spawnedArrow = &Instantiate(*AppInterface::UIManager->uiPointerPrefab, button);
    }
    void Cleanup() override
    {
        TutorialCondition::Cleanup();
        // The arrow hangs below the window's button, outside this condition, and would stay on the
        // screen after the step if it were not destroyed here.
        Destroy(_spawnedArrow);
    }
    std::string DefaultDescription() const override
    {
        return Localized(kLocalizationKey_Default_Description, menuName);
    }

    Ref<SceneObject> _spawnedArrow;
};
REGISTER_TYPE(OpenWindowCondition)

/// Counts the frames in which it is asked, each once.
class WaitSecondsCondition : public TutorialCondition
{
public:
    static constexpr const char* kLocalizationKey_Default_Description = "Wait {0} seconds.";

    float secondsToWait = 0;
    // Seconds gathered so far. Nothing in this class sets it back to zero.
    float counter = 0;
    bool canCountUp = true;

    DESCRIBE(WaitSecondsCondition, (TutorialCondition), (secondsToWait, counter, canCountUp))

private:
    bool CheckConditions() override
    {
        // The flag drops with the first check of a frame, so more checks in it add no time: two
        // checks in a frame of 0.02 seconds add 0.02, not 0.04. OnLateFrame raises it again for
        // the next frame. Frames without a check add nothing, so the wait stands still while
        // nobody asks.
        if (std::exchange(canCountUp, false))
            counter += Clock::frameTime;
        return counter >= secondsToWait;
    }
    void OnLateFrame() override { canCountUp = true; }
    std::string DefaultDescription() const override
    {
        return Localized(kLocalizationKey_Default_Description, secondsToWait);
    }
};
REGISTER_TYPE(WaitSecondsCondition)

/// In design mode, a cell of one of these kinds is selected.
class ClickDesignSlotCondition : public TutorialCondition
{
public:
    static constexpr const char* kLocalizationKey_Default_Description = "Click on a DecoFurniture slot.";

    GroundType slotTypes = GroundType::None;

    DESCRIBE(ClickDesignSlotCondition, (TutorialCondition), (slotTypes))

private:
    bool CheckConditions() override
    {
        // The order of the tests matters: the window must be open, a slot selected and a ground
        // present before the slot's type can be looked up. One kind in common with slotTypes is
        // enough.
        const auto* window = AppInterface::UIManager->GetMenuOfType<DesignWindow>();
        return window && window->SelectedSlot && LevelItems::Ground() &&
               GroundTypeUtils::Intersects(LevelItems::Ground()->GetGroundType(*window->SelectedSlot), slotTypes);
    }
    std::string DefaultDescription() const override { return Localized(kLocalizationKey_Default_Description); }
};
REGISTER_TYPE(ClickDesignSlotCondition)
}
