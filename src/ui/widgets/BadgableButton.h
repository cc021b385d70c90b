#pragma once

#include "engine/scene/Component.h"

/// A button with a badge while something new waits behind it.
class BadgableButton : public Component
{
public:
    Ref<SceneObject> badgeIcon; // may be missing

    DESCRIBE(BadgableButton, (Component), (badgeIcon))

protected:
    virtual bool IsBadged() const = 0;

    void OnCreated() override;
    void OnFrame() override;
};
