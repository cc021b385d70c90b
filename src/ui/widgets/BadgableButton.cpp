#include "ui/widgets/BadgableButton.h"

#include "engine/core/Types.h"
#include "engine/scene/SceneObject.h"

REGISTER_TYPE(BadgableButton)

void BadgableButton::OnCreated()
{
    if (badgeIcon)
        badgeIcon->SetActive(false);
}

void BadgableButton::OnFrame()
{
    if (badgeIcon)
        badgeIcon->SetActive(IsBadged());
}
