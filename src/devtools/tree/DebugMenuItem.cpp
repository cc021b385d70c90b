/*
 * Keeps the on and off state of a node, raises its events, shows or hides its target, and closes
 * the nodes below when it closes.
 */
#include "devtools/tree/DebugMenuItem.h"

#include "engine/core/Types.h"
#include "engine/scene/SceneObject.h"
#include "ui/widgets/Show.h"

REGISTER_TYPE(DebugMenuItem)

void DebugMenuItem::OnCreated()
{
    for (const SceneObject* child : Object().Children())
        if (auto* node = child->Find<DebugMenuItem>())
            Children.emplace_back(node);
}

void DebugMenuItem::SetActive(bool value)
{
    // The new state is stored before the events are raised, so listeners already see it. This also
    // ends the nested call of an instant node.
    if (std::exchange(_active, value) == value)
        return;
    if (value)
        OnActivate();
    else
        OnDeactivate();
    if (isInstant)
        SetActive(false);
}

void DebugMenuItem::OnActivate()
{
    Activated.Raise();
    Show(target, true);
}

void DebugMenuItem::OnDeactivate()
{
    Deactivated.Raise();
    Show(target, false);
    for (DebugMenuItem* child : Children)
        child->SetActive(false);
}

// This makes the object but doesn't touch Children, so call it before DebugMenuItem::OnCreated,
// which collects them.
void DebugMenuItem::AddInstantChild(const std::string& name, std::function<void()> action)
{
    auto& child = SceneObject::Create(name, &Object()).Add<DebugMenuItem>();
    child.isInstant = true;
    child.Activated.Raised.Add(this, std::move(action));
}
