#pragma once

#include "engine/scene/SceneObject.h"

#include <unordered_map>

/// Copies trees of objects outside of all scenes. References that lead to something copied follow the copy.
class TreeCopy
{
public:
    SceneObject& Copy(const SceneObject& original);
    /// Everything but the name.
    void CopyInto(const SceneObject& original, SceneObject& copy);
    /// After the last copy.
    void FollowReferences();

private:
    std::unordered_map<const Referable*, Referable*> _copies;
    std::vector<std::pair<const TypeInfo*, void*>> _following;
};
