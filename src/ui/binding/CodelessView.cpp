/*
 * Keeps a view subscribed to its references while it is enabled and redraws it on their notices.
 * Enabling draws before it subscribes, because changes made while disabled went unheard.
 */
#include "ui/binding/CodelessView.h"

REGISTER_TYPE(CodelessView)

std::vector<PropertyRef*> CodelessView::All(std::vector<PropertyRef>& references)
{
    // The pointers reach into the vector, so they hold only until it is resized.
    std::vector<PropertyRef*> all;
    for (PropertyRef& reference : references)
        all.push_back(&reference);
    return all;
}

void CodelessView::OnStart()
{
    UpdateUI();
    Subscribe();
    _hasStarted = true;
}

void CodelessView::OnEnabled()
{
    if (!_hasStarted)
        return; // the start does it
    UpdateUI();
    Subscribe();
}

void CodelessView::OnDisabled()
{
    Unsubscribe();
}

void CodelessView::Subscribe()
{
    for (PropertyRef* property : Properties())
        property->AddValueChanged(this, &CodelessView::UpdateUI);
}

void CodelessView::Unsubscribe()
{
    for (PropertyRef* property : Properties())
        property->RemoveValueChanged(this, &CodelessView::UpdateUI);
}

void CodelessView::UpdateUI()
{
    Updated.Raise();
}
