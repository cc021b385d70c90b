#pragma once

#include "engine/core/Value.h"
#include "engine/scene/SceneObject.h"

class GenericViewBase;
class PropertyRef;

/// What the list views share: entries below a container, each bound to one element.
class ListEntries
{
public:
    /// The objects of a collection, in its order. An absent one is empty.
    static std::vector<ObjectRef> Read(const Value& collection);
    static std::vector<ObjectRef> Read(const PropertyRef& property);

    static SceneObject& Add(const GenericViewBase& viewPrefab, SceneObject& listParent, const ObjectRef& element);
    /// At once, the last child first.
    static void Clear(SceneObject& listParent);
};
