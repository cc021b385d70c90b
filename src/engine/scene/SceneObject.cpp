/*
 * Implements the scene tree, the placement of its objects and the adding of components. An object
 * hangs either in its parent's list of children or in a scene's list of roots, and a template's
 * root in neither. World placement is cached: setters change the local values and mark the subtree
 * as moved, and the next read computes the world values from the parent's. Changes of activity and
 * destruction are passed on to Lifecycle.
 */
#include "engine/scene/SceneObject.h"

#include "engine/core/Types.h"
#include "engine/scene/Lifecycle.h"
#include "engine/scene/Scene.h"
#include "engine/ui/UiRect.h"

REGISTER_TYPE(SceneObject)

SceneObject& SceneObject::Create(std::string name, SceneObject* parent)
{
    auto* object = new SceneObject;
    object->_name = std::move(name);
    object->SetParent(parent, false);
    return *object;
}

SceneObject::~SceneObject()
{
    for (SceneObject* child : _children)
        delete child;
}

SceneObject* SceneObject::FindChild(std::string_view path) const
{
    // Takes one name per level: "Level/Clouds" finds the child "Level", then asks it for "Clouds".
    // The first child with a matching name decides, even if a later one shares that name.
    const std::string_view name = path.substr(0, path.find('/'));
    for (SceneObject* child : _children)
        if (child->_name == name)
            return name.size() == path.size() ? child : child->FindChild(path.substr(name.size() + 1));
    return nullptr;
}

void SceneObject::SetParent(SceneObject* parent, bool keepWorldPlacement)
{
    if (parent && parent->IsBelow(*this))
        throw std::logic_error("An object can't move below itself: " + _name);
    // Copied by value while the old parent still applies, because the getters return references to
    // the cache that the move makes stale.
    const glm::vec3 position = Position(), scale = Scale();
    const glm::quat rotation = Rotation();

    if (_parent || _scene)
        Detach();
    _parent = parent;
    _scene = parent ? nullptr : &Scene::Active();
    (parent ? parent->_children : _scene->_roots).push_back(this);

    MarkMoved();
    if (keepWorldPlacement)
    {
        SetLocalScale(parent ? scale / parent->Scale() : scale);
        SetRotation(rotation);
        SetPosition(position);
    }
    if (parent && parent->_rect)
        UiRect::Of(*this).ParentChanged(keepWorldPlacement);
    // Comes last, so that whatever reacts to the change finds the new parent and placement in
    // place.
    Lifecycle::ActivityChanged(*this);
}

void SceneObject::Detach()
{
    // Saved before the object leaves the list. _parent stays set, so the scene path can still be
    // read, and SiblingIndex falls back to this number when it no longer finds the object among
    // the siblings.
    _lastSiblingIndex = SiblingIndex();
    if (_parent)
        std::erase(_parent->_children, this);
    else if (_scene)
        std::erase(std::exchange(_scene, nullptr)->_roots, this);
    if (_parent && _parent->_rect)
        _parent->_rect->ChildrenChanged();
}

int SceneObject::SiblingIndex() const
{
    if (!_parent && !_scene)
        return _lastSiblingIndex;
    const auto& siblings = _parent ? _parent->_children : _scene->_roots;
    const auto place = std::find(siblings.begin(), siblings.end(), this);
    return place == siblings.end() ? _lastSiblingIndex : int(place - siblings.begin());
}

void SceneObject::SetSiblingIndex(int index)
{
    auto& siblings = _parent ? _parent->_children : _scene->_roots;
    std::erase(siblings, this);
    // The index counts the siblings without this object: with A, B, C, moving A to 1 gives B, A,
    // C. Numbers outside the range are clamped to the first or last place. The object needs a
    // parent or a scene.
    siblings.insert(siblings.begin() + std::clamp(index, 0, int(siblings.size())), this);
    if (_parent && _parent->_rect)
        _parent->_rect->ChildrenChanged();
}

bool SceneObject::IsBelow(const SceneObject& other) const
{
    const SceneObject* object = this;
    while (object && object != &other)
        object = object->_parent;
    return object != nullptr;
}

std::string SceneObject::GetScenePath() const
{
    return (_parent ? _parent->GetScenePath() : std::string()) + _name + "/";
}

void SceneObject::SetActive(bool active)
{
    if (_active == active)
        return;
    _active = active;
    Lifecycle::ActivityChanged(*this);
}

bool SceneObject::IsTemplate() const
{
    const SceneObject* root = this;
    while (root->_parent)
        root = root->_parent;
    // A detached root has no scene either, so the dying flag tells it from a template.
    return !root->_scene && !root->_dying;
}

void SceneObject::MarkMoved()
{
    // When an object is marked, everything below it is marked too, so the walk can stop here.
    // Place keeps this true, since computing a child computes its parents as well.
    if (_moved)
        return;
    _moved = true;
    for (SceneObject* child : _children)
        child->MarkMoved();
}

void SceneObject::Place() const
{
    if (!_moved)
        return;
    _moved = false;
    if (!_parent)
    {
        _position = _localPosition;
        _rotation = _localRotation;
        _scale = _localScale;
        return;
    }
    _scale = _parent->Scale() * _localScale;
    _rotation = _parent->Rotation() * _localRotation;
    // The parent's scale applies first, then its rotation, then its position. With an unrotated
    // parent at x = 10 and scale 2, a local x of 3 ends at 10 + 2 * 3 = 16.
    _position = _parent->Position() + _parent->Rotation() * (_parent->Scale() * _localPosition);
}

const glm::vec3& SceneObject::Position() const
{
    Place();
    return _position;
}
const glm::quat& SceneObject::Rotation() const
{
    Place();
    return _rotation;
}
const glm::vec3& SceneObject::Scale() const
{
    Place();
    return _scale;
}

void SceneObject::SetLocalPosition(const glm::vec3& position)
{
    _localPosition = position;
    MarkMoved();
}
void SceneObject::SetLocalRotation(const glm::quat& rotation)
{
    _localRotation = rotation;
    MarkMoved();
}
void SceneObject::SetLocalScale(const glm::vec3& scale)
{
    _localScale = scale;
    MarkMoved();
}

void SceneObject::SetPosition(const glm::vec3& position)
{
    // Undoes the steps of Place in reverse order: for the same parent, x = 16 gives (16 - 10) / 2
    // = 3.
    SetLocalPosition(_parent ? glm::inverse(_parent->Rotation()) * (position - _parent->Position()) / _parent->Scale()
                             : position);
}
void SceneObject::SetRotation(const glm::quat& rotation)
{
    SetLocalRotation(_parent ? glm::inverse(_parent->Rotation()) * rotation : rotation);
}

void SceneObject::Add(std::unique_ptr<Component> component)
{
    Component& added = *component;
    added._object = this;
    _components.push_back(std::move(component));
    // The component already knows its object and stands in the list when it hears of being
    // attached. Lifecycle is told only afterwards, and only if the object is active in the
    // hierarchy.
    added.OnAttached();
    if (_activeInHierarchy)
        Lifecycle::Added(added);
}

Component& SceneObject::Add(const TypeInfo& type)
{
    std::unique_ptr<Described> made = type.create ? type.create() : nullptr;
    // Checked while the unique_ptr still owns what was made, so a type that is no component is
    // freed by the throw. A type without a create function ends here too.
    if (!dynamic_cast<Component*>(made.get()))
        throw std::logic_error(type.fullName + " is no component that can be made");
    auto* component = static_cast<Component*>(made.release());
    Add(std::unique_ptr<Component>(component));
    return *component;
}

void Destroy(SceneObject* object)
{
    if (object)
        Lifecycle::Destroy(*object);
}
void Destroy(Component* component)
{
    if (component)
        Lifecycle::Destroy(*component);
}
void DestroyNow(SceneObject* object)
{
    if (object)
        Lifecycle::DestroyNow(*object);
}
void DestroyChildren(SceneObject& parent)
{
    // Walks a copy, because a destroyed child leaves its parent's list during the loop.
    for (const auto children = parent.Children(); SceneObject * child : children)
        Destroy(child);
}
