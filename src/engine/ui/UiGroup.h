#pragma once

#include "engine/scene/Component.h"

/// Fades, disables or lets touches through for everything below at once. Groups combine down the tree.
class UiGroup : public Component
{
public:
    float alpha = 1;
    bool interactable = true;
    bool blocksTouches = true;

    /// All three, for what is shown or hidden as a whole.
    void Show(bool shown);

    /// The group of an object, which gets one when it has none.
    static UiGroup& Of(SceneObject& object);
    /// No group on the object or above disables it.
    static bool IsInteractable(const SceneObject& object);

    DESCRIBE(UiGroup, (Component), (alpha, interactable, blocksTouches))

private:
    void OnCreated() override;
    void OnEnabled() override;
    void OnDisabled() override;
};
