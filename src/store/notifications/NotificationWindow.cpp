/*
 * Closes a notification's window once its time is up or its requirements no longer hold.
 */
#include "store/notifications/NotificationWindow.h"

#include "engine/core/Clock.h"
#include "engine/core/Types.h"
#include "engine/scene/SceneObject.h"
#include "engine/ui/Button.h"
#include "engine/ui/Label.h"

REGISTER_TYPE(NotificationWindow)

void NotificationWindow::Dismiss()
{
    Destroy(&Object());
}

void NotificationWindow::OnFrame()
{
    lifetime -= Clock::frameTime;
    // Checked each frame, so the window can go before its lifetime reaches 0.
    if (lifetime <= 0 || !notification.RequirementsMet())
        Dismiss();
}
