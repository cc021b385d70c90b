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
    // While it has no use for a tap, the tap is for what it covers.
    if (!Input::PointerIsDown())
        UiGroup::Of(Object()).blocksTouches = notification.HasClickAction() && clickButton->SecondsToWait() == 0;
}
