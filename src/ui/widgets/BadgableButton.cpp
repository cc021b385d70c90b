/*
 * Asks the derived class every frame whether to show the badge, which starts hidden.
 */
#include "ui/widgets/BadgableButton.h"

#include "engine/core/Types.h"
#include "engine/scene/SceneObject.h"
#include "ui/widgets/Show.h"

REGISTER_TYPE(BadgableButton)

void BadgableButton::OnCreated()
{
    Show(badgeIcon, false);
}

void BadgableButton::OnFrame()
{
    Show(badgeIcon, IsBadged());
}
