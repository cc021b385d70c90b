/*
 * Clones a tree of objects in two passes. Copy and CopyInto build all objects and components and
 * note which copy belongs to which original; FollowReferences then turns references within the
 * tree towards the copies. Instantiate sets the parent only after both, so the copy joins it
 * complete.
 */
#include "engine/core/Types.h"
#include "engine/scene/TreeCopy.h"

SceneObject& TreeCopy::Copy(const SceneObject& original)
{
    auto* copy = new SceneObject;
    copy->_name = original._name;
    CopyInto(original, *copy);
    return *copy;
}

void TreeCopy::CopyInto(const SceneObject& original, SceneObject& copy)
{
    _copies[&original] = &copy;
    copy.tag = original.tag;
    copy.layer = original.layer;
    copy._active = original._active;
    copy._localPosition = original._localPosition;
    copy._localRotation = original._localRotation;
    copy._localScale = original._localScale;

    for (const auto& component : original._components)
    {
        // CopiedComponent counts places by the same rule, so the two must change together.
        if (component->_dying)
            continue;
        const TypeInfo& type = TypeInfo::Of(*component);
        Component& made = copy.Add(type);
        made._enabled = component->_enabled;
        void* from = type.address(component.get());
        void* to = type.address(&made);
        for (const Member* field : type.fields)
            if (field->type->copy)
                field->type->copy(field->Address(to), field->Address(from));
        _copies[component.get()] = &made;
        if (!type.followers.empty())
            _following.emplace_back(&type, to);
    }
    for (const SceneObject* child : original._children)
    {
        SceneObject& childCopy = Copy(*child);
        childCopy._parent = &copy;
        copy._children.push_back(&childCopy);
    }
}

void TreeCopy::FollowReferences()
{
    const ValueType::Follow follow = [this](Referable* target)
    {
        const auto copied = _copies.find(target);
        // What isn't in the map lies outside the copied tree, and the reference to it stays as it
        // was.
        return copied == _copies.end() ? target : copied->second;
    };
    for (const auto& [type, component] : _following)
        for (const Member* field : type->followers)
            field->type->follow(field->Address(component), follow);
}

SceneObject& Instantiate(const SceneObject& original, SceneObject* parent)
{
    TreeCopy tree;
    SceneObject& copy = tree.Copy(original);
    tree.FollowReferences();
    copy.SetParent(parent, false);
    return copy;
}

Component& CopiedComponent(const Component& original, SceneObject& copy)
{
    const auto& siblings = original.Object().Components();
    // Dying siblings were not copied, so place counts only the others. Of three components whose
    // second is dying, the third has i = 2 but place = 1. This holds only while neither object's
    // components have changed since the copy was made.
    for (std::size_t i = 0, place = 0; i < siblings.size(); ++i)
    {
        if (siblings[i].get() == &original)
            return *copy.Components()[place];
        place += !siblings[i]->IsDying();
    }
    throw std::logic_error("The component has left its object");
}
