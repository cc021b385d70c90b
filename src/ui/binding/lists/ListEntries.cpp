#include "ui/binding/lists/ListEntries.h"

#include "ui/binding/GenericView.h"

std::vector<ObjectRef> ListEntries::Read(const Value& collection)
{
    std::vector<ObjectRef> elements;
    if (!collection.IsNone())
        for (const Value& element : collection.As<Value::List>())
            elements.push_back(element.As<ObjectRef>());
    return elements;
}

std::vector<ObjectRef> ListEntries::Read(const PropertyRef& property)
{
    return Read(property.GetValue<Value>());
}

SceneObject& ListEntries::Add(const GenericViewBase& viewPrefab, SceneObject& listParent, const ObjectRef& element)
{
    GenericViewBase& view = Instantiate(viewPrefab, &listParent);
    view.SetManualTarget(element);
    return view.Object();
}

void ListEntries::Clear(SceneObject& listParent)
{
    while (!listParent.Children().empty())
        DestroyNow(listParent.Children().back());
}
