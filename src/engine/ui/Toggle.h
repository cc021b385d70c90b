#pragma once

#include "engine/ui/Hook.h"
#include "engine/ui/PointerHandler.h"
#include "engine/ui/UiRect.h"

class ToggleGroup;

/// On or off. `mark` is shown while it is on.
class Toggle : public Component, public PointerClickHandler
{
public:
    bool isOn = false;
    bool interactable = true;
    Ref<SceneObject> mark;
    Ref<ToggleGroup> group;
    Hook onChanged; // raised with the new state

    void SetIsOn(bool value);
    void SetWithoutNotice(bool value);

    DESCRIBE(Toggle, (Component), (isOn, interactable, mark, group, onChanged, SetIsOn))

private:
    void OnEnabled() override;
    void OnDisabled() override;
    void OnPointerClick(const PointerEvent&) override;
};

/// At most one of its toggles is on; one always is, unless `allowsNone`.
class ToggleGroup : public Component
{
public:
    bool allowsNone = false;

    DESCRIBE(ToggleGroup, (Component), (allowsNone))

private:
    friend class Toggle;

    std::vector<Toggle*> _toggles;
};
