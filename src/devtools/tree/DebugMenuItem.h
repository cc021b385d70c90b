#pragma once

#include "engine/scene/Component.h"
#include "engine/ui/Hook.h"

#include <vector>

/// One node of the tree menu, which is wired in templates alone. Its object's name is its text, the nodes below that
/// object are its children.
class DebugMenuItem : public Component
{
public:
    bool isInstant = false;  // a command: it doesn't stay active
    Ref<SceneObject> target; // shown while it is active
    Hook Activated, Deactivated;

    std::vector<Ref<DebugMenuItem>> Children;

    bool Active() const { return _active; }
    void SetActive(bool value);
    virtual void ToggleActive() { SetActive(!_active); }

    DESCRIBE(DebugMenuItem, (Component), (isInstant, target, Activated, Deactivated, Active, SetActive, ToggleActive))

protected:
    void OnCreated() override;
    virtual void OnActivate();
    virtual void OnDeactivate();
    /// For nodes whose children come from data.
    void AddInstantChild(const std::string& name, std::function<void()> action);

private:
    bool _active = false;
};
