#include "hud/notifications/NotificationWindow.h"

#include "engine/core/Clock.h"
#include "engine/core/Input.h"
#include "engine/core/Types.h"
#include "engine/scene/SceneObject.h"
#include "engine/ui/Button.h"
#include "engine/ui/Label.h"
#include "engine/ui/UiGroup.h"

REGISTER_TYPE(NotificationWindow)

void NotificationWindow::Dismiss()
{
    Destroy(&Object());
}

void NotificationWindow::OnFrame()
{
    lifetime -= Clock::frameTime;
    if (lifetime <= 0 || !notification.RequirementsMet())
        Dismiss();
    // Until it takes a tap itself, the tap is for what it has just covered.
    if (!Input::PointerIsDown())
        UiGroup::Of(Object()).blocksTouches = clickButton->SecondsToWait() == 0;
}
