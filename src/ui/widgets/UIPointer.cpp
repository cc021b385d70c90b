#include "ui/widgets/UIPointer.h"

#include "engine/core/Clock.h"
#include "engine/core/Types.h"
#include "engine/platform/Screen.h"
#include "engine/scene/SceneObject.h"
#include "engine/ui/UiRect.h"

#include <glm/gtc/constants.hpp>

REGISTER_TYPE(UIPointer)

void UIPointer::OnFrame()
{
    const UiRect* parent = Object().Parent() ? Object().Parent()->Rect() : nullptr;
    if (!parent || !Object().Rect())
        return;
    const UiRect::Area target = parent->OnScreen();
    const float height = Object().Rect()->OnScreen().size.y;
    const float top = target.corner.y + target.size.y;
    const bool isBelow = top + height > float(Screen::Size().y);

    const float bob = float(std::abs(std::sin(Clock::realTime * glm::pi<double>() / seconds))) * distance;
    const float away = 0.3f * height + bob * Object().Scale().y; // the fingertip lies on the target
    if (isInside)
    {
        const float right = target.corner.x + target.size.x - 0.6f * height;
        Object().SetPosition({right + away, target.corner.y + target.size.y / 2, 0});
        return Object().SetLocalRotation(glm::angleAxis(-glm::half_pi<float>(), glm::vec3(0, 0, 1)));
    }
    Object().SetPosition({target.corner.x + target.size.x / 2, isBelow ? target.corner.y - away : top + away, 0});
    Object().SetLocalRotation(glm::angleAxis(isBelow ? glm::pi<float>() : 0, glm::vec3(0, 0, 1)));
}
