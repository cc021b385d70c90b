#pragma once

#include "engine/ui/Hook.h"
#include "ui/binding/CodelessView.h"

class GenericViewBase;

/// Shows one entry for each element of a bound collection, and remembers which one is selected.
class ListView : public CodelessView
{
public:
    PropertyRef property;              // the collection
    PropertyRef selectedValueProperty; // the member that holds the selection; none: the list does
    Ref<SceneObject> listParent;       // of the entries; none: the view's own
    Ref<GenericViewBase> viewPrefab;   // an entry's template
    bool autoSelect = false;           // the first element, while nothing is selected
    Hook onSelectedValueChanged;

    ObjectRef SelectedValue() const;
    void SetSelectedValue(const ObjectRef& value);
    SceneObject* ListParent() const { return listParent; }

    DESCRIBE(ListView, (CodelessView),
             (property, selectedValueProperty, listParent, viewPrefab, autoSelect, onSelectedValueChanged,
              SelectedValue, SetSelectedValue))

protected:
    void OnAuthored() override;
    void OnStart() override;
    std::vector<PropertyRef*> Properties() override { return {&property}; }
    void UpdateUI() override;
    void Subscribe() override;
    void Unsubscribe() override;

private:
    void OnSelectionChanged();
    void SelectFirst();

    ObjectRef _selectedValue;
};
