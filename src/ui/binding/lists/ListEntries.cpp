/*
 * Turns a collection into objects and makes one bound view for each of them below a container. The
 * list views pass what Read returns to Add, element by element.
 */
#include "ui/binding/lists/ListEntries.h"

#include "frame/util/TransformUtil.h"
#include "ui/binding/GenericView.h"
#include "ui/binding/lists/PlainElement.h"

REGISTER_TYPE(PlainElement)

namespace
{
// A view's target has to be an object, so the number 5 is wrapped in a PlainElement whose value is
// 5. Objects pass through unchanged, and an absent element stays an empty reference.
ObjectRef AsObject(const Value& element)
{
    if (element.IsNone() || element.Object())
        return element.As<ObjectRef>();
    auto plain = std::make_shared<PlainElement>();
    plain->value = element;
    return ObjectRef(std::move(plain));
}
}

std::vector<ObjectRef> ListEntries::Read(const Value& collection)
{
    std::vector<ObjectRef> elements;
    if (!collection.IsNone())
        for (const Value& element : collection.As<Value::List>())
            elements.push_back(AsObject(element));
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
    TransformUtil::DestroyChildrenImmediate(listParent);
}
