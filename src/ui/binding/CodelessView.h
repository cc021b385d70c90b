#pragma once

#include "engine/scene/Component.h"
#include "ui/binding/PropertyRef.h"

/// A view that draws one thing anew whenever one of its references may have changed. It draws when it starts and when
/// it is enabled again, and costs nothing in between.
class CodelessView : public Component
{
public:
    /// After each refresh.
    Event<> Updated;

    void ForceUIUpdate() { UpdateUI(); }

    DESCRIBE(CodelessView, (Component), (ForceUIUpdate, UpdateUI))

protected:
    friend class UpdateViewWhenAnyPropertyChanges;

    /// What this view listens to, in order.
    virtual std::vector<PropertyRef*> Properties() = 0;
    static std::vector<PropertyRef*> All(std::vector<PropertyRef>& references);
    /// Draws, then calls this base.
    virtual void UpdateUI();
    virtual void Subscribe();
    virtual void Unsubscribe();

    void OnStart() override;
    void OnEnabled() override;
    void OnDisabled() override;

private:
    bool _hasStarted = false;
};
