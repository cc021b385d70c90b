/*
 * Fades its object out while a window is open and back in afterwards. Menu changes only set a
 * flag; each frame then moves the alpha towards it.
 */
#include "engine/core/Clock.h"
#include "engine/ui/UiGroup.h"
#include "frame/AppInterface.h"
#include "ui/menus/UIManager.h"

namespace
{
/// A word about the board fades while a window covers the board.
class HiddenByWindows : public Component
{
public:
    DESCRIBE(HiddenByWindows, (Component), ())

private:
    void OnCreated() override
    {
        _group = &UiGroup::Of(Object());
        _group->alpha = 0;
        for (MenuManager* stack : {AppInterface::UIManager->NormalStack(), AppInterface::UIManager->SystemStack()})
            stack->TopMenuChanged.Add(this, &HiddenByWindows::LookAtWindows);
        // The events report changes only, so what is open already has to be read once, after the
        // group is set.
        LookAtWindows();
    }

    void LookAtWindows()
    {
        const UIManager& windows = *AppInterface::UIManager;
        _isCovered = windows.AnyNonOverlayWindowOpen() || !windows.SystemStack()->MenuStack().empty();
        _group->blocksTouches = !_isCovered;
    }

    void OnFrame() override
    {
        constexpr float fadeSeconds = 0.2f;
        // A frame of 0.05 s moves the alpha by 0.25, so a full fade takes four of them.
        _group->alpha =
            std::clamp(_group->alpha + (_isCovered ? -1 : 1) * Clock::realFrameTime / fadeSeconds, 0.f, 1.f);
    }

    Ref<UiGroup> _group;
    bool _isCovered = false;
};
REGISTER_TYPE(HiddenByWindows)
}
