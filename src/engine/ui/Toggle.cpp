/*
 * Keeps a toggle's state, its mark and its group in step. Toggles are in their group's list only
 * while enabled. Switching one on switches the others off through SetIsOn, so each one that
 * changes raises its own event.
 */
#include "engine/ui/Toggle.h"

#include "engine/core/Types.h"
#include "engine/scene/SceneObject.h"
#include "engine/ui/UiGroup.h"

REGISTER_TYPE(Toggle)
REGISTER_TYPE(ToggleGroup)

void Toggle::OnEnabled()
{
    if (group)
        group->_toggles.push_back(this);
    SetWithoutNotice(isOn);
}

void Toggle::OnDisabled()
{
    if (group)
        std::erase(group->_toggles, this);
}

void Toggle::SetWithoutNotice(bool value)
{
    isOn = value;
    if (mark)
        mark->SetActive(value);
}

void Toggle::SetIsOn(bool value)
{
    if (isOn == value)
        return;
    SetWithoutNotice(value);
    // Runs over a copy, because listeners may enable or disable toggles and so change the list.
    if (value && group)
        for (const auto toggles = group->_toggles; Toggle * other : toggles)
            if (other != this)
                other->SetIsOn(false);
    onChanged.Raise(value);
}

void Toggle::OnPointerClick(const PointerEvent&)
{
    // This binds clicks only; code can still switch the last one off.
    const bool mustStayOn = isOn && group && !group->allowsNone;
    if (interactable && !mustStayOn && UiGroup::IsInteractable(Object()))
        SetIsOn(!isOn);
}
