#pragma once

#include <glm/vec2.hpp>

class SceneObject;
class ScrollView;

/// Trees of objects, and rectangles of the interface. Simple walks are SceneObject's own.
class TransformUtil
{
public:
    /// At once, from the last to the first.
    static void DestroyChildrenImmediate(SceneObject& parent);

    /// From one upper left corner to the other, in the parent's units; y goes up.
    static glm::vec2 GetOffsetFromTopLeft(const SceneObject& parent, const SceneObject& child);

    /// Brings an element of the list to the upper left of what is seen, at once or over some seconds.
    static void ScrollTo(ScrollView& scrollView, const SceneObject& target, float spacing, float overTime = 0);
};
