/*
 * Rebuilds its entries from the bound collection in UpdateUI and keeps the selection in the bound
 * member or, without one, in _selectedValue. OnSelectionChanged runs at the start and when the
 * bound member changes; it first gives SelectFirst the chance to fill an empty selection, then
 * raises the hook.
 */
#include "ui/binding/lists/ListView.h"

#include "engine/scene/Message.h"
#include "ui/binding/GenericView.h"
#include "ui/binding/lists/ListEntries.h"

REGISTER_TYPE(ListView)

void ListView::OnAuthored()
{
    if (!listParent)
        listParent = &Object();
}

void ListView::OnStart()
{
    CodelessView::OnStart();
    OnSelectionChanged();
}

void ListView::Subscribe()
{
    CodelessView::Subscribe();
    selectedValueProperty.AddValueChanged(this, &ListView::OnSelectionChanged);
}

void ListView::Unsubscribe()
{
    CodelessView::Unsubscribe();
    selectedValueProperty.RemoveValueChanged(this, &ListView::OnSelectionChanged);
}

void ListView::OnSelectionChanged()
{
    SelectFirst();
    onSelectedValueChanged.Raise(SelectedValue());
}

void ListView::SelectFirst()
{
    if (!autoSelect || SelectedValue())
        return;
    const auto elements = ListEntries::Read(property);
    // An absent first element is skipped, since selecting it would still mean that nothing is
    // selected.
    if (!elements.empty() && elements.front())
        SetSelectedValue(elements.front());
}

ObjectRef ListView::SelectedValue() const
{
    return selectedValueProperty.IsValid() ? selectedValueProperty.GetValue<ObjectRef>() : _selectedValue;
}

void ListView::SetSelectedValue(const ObjectRef& value)
{
    // Selecting the current value again neither writes the member nor raises the hook.
    if (value == SelectedValue())
        return;
    if (selectedValueProperty.IsValid())
        selectedValueProperty.SetValue(value);
    else
        _selectedValue = value;
    onSelectedValueChanged.Raise(value);
}

void ListView::UpdateUI()
{
    if (!listParent)
        return;
    if (!viewPrefab)
    {
        Log::Mistake("ListView view prefab is null.");
        return;
    }
    // Clearing comes before the check for an absent collection, so that the entries of the
    // previous one don't stay visible.
    ListEntries::Clear(*listParent);
    const Value collection = property.GetValue<Value>();
    if (collection.IsNone())
        return;
    for (const ObjectRef& element : ListEntries::Read(collection))
        TellBelow(ListEntries::Add(*viewPrefab, *listParent, element), "UpdateUI");
    CodelessView::UpdateUI();
}
