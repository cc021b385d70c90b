#pragma once

#include "engine/core/Ref.h"
#include "engine/scene/Component.h"

#include <glm/gtc/quaternion.hpp>
#include <glm/vec3.hpp>
#include <memory>
#include <string>
#include <string_view>
#include <vector>

class Scene;
class TypeInfo;
class UiRect;

/// Everything in a scene: a name, a place in the tree, a placement in the world, and components that make it what
/// it is. A template is such an object outside of all scenes: it can be read like any other but never lives.
class SceneObject final : public Referable
{
public:
    /// A new object as the last child of `parent`, or at the root of the active scene.
    static SceneObject& Create(std::string name, SceneObject* parent = nullptr);
    ~SceneObject() override;

    const std::string& Name() const { return _name; }
    void SetName(std::string name) { _name = std::move(name); }

    std::string tag;
    std::string layer; // what a ray or a camera looks for

    // The tree. An object that awaits its destruction is nobody's child any more.
    SceneObject* Parent() const { return _parent; }
    const std::vector<SceneObject*>& Children() const { return _children; }
    /// By names joined with "/".
    SceneObject* FindChild(std::string_view path) const;
    /// As the last child. It keeps its place in the world, or else its placement under the parent.
    void SetParent(SceneObject* parent, bool keepWorldPlacement = true);
    int SiblingIndex() const;
    void SetSiblingIndex(int index);
    bool IsBelow(const SceneObject& other) const; // or the same
    /// The names from the root down, each followed by "/": "Level/Clouds/Cloud07/". Saves are keyed by it.
    std::string GetScenePath() const;

    bool IsActive() const { return _active; }
    void SetActive(bool active);
    bool IsActiveInHierarchy() const { return _activeInHierarchy; }
    bool IsTemplate() const;
    /// Destroyed, though still readable until the frame ends.
    bool IsDying() const { return _dying; }

    // Placement. The ground is the plane of x and z; y goes up. In the interface x and y are pixels, y up.
    const glm::vec3& LocalPosition() const { return _localPosition; }
    const glm::quat& LocalRotation() const { return _localRotation; }
    const glm::vec3& LocalScale() const { return _localScale; }
    void SetLocalPosition(const glm::vec3& position);
    void SetLocalRotation(const glm::quat& rotation);
    void SetLocalScale(const glm::vec3& scale);
    void SetLocalScale(float scale) { SetLocalScale(glm::vec3(scale)); }
    const glm::vec3& Position() const;
    const glm::quat& Rotation() const;
    const glm::vec3& Scale() const;
    void SetPosition(const glm::vec3& position);
    void SetRotation(const glm::quat& rotation);
    glm::vec3 Right() const { return Rotation() * glm::vec3(1, 0, 0); }
    glm::vec3 Up() const { return Rotation() * glm::vec3(0, 1, 0); }
    glm::vec3 Forward() const { return Rotation() * glm::vec3(0, 0, 1); }

    /// The rectangle of an interface object; none in the world.
    UiRect* Rect() const { return _rect; }

    // Components, by class or interface, in authored order.
    const std::vector<std::unique_ptr<Component>>& Components() const { return _components; }
    template<class T>
    T* Find() const;
    template<class T>
    std::vector<T*> FindAll() const;
    /// The nearest, on this object or above.
    template<class T>
    T* FindAbove() const;
    /// The first, on this object or below, depth first, also on inactive objects.
    template<class T>
    T* FindBelow() const;
    /// All, on this object and below, in the order of the tree.
    template<class T>
    std::vector<T*> FindAllBelow(bool alsoInactive = true) const;

    template<class T>
    T& Add()
    {
        auto component = std::make_unique<T>();
        T& added = *component;
        Add(std::move(component));
        return added;
    }
    Component& Add(const TypeInfo& type);

    DESCRIBE(SceneObject, (), (Name, IsActive, SetActive))

private:
    friend class Component;
    friend class Lifecycle;
    friend class TreeCopy;
    friend class Scene;
    friend class TemplateReader;
    friend class UiRect;

    SceneObject() = default;
    void Add(std::unique_ptr<Component> component);
    void Detach();
    void MarkMoved();
    void Place() const;

    template<class T>
    void Collect(std::vector<T*>& found, bool alsoInactive) const;

    std::string _name;
    SceneObject* _parent = nullptr;
    Scene* _scene = nullptr; // of a root
    std::vector<SceneObject*> _children;
    std::vector<std::unique_ptr<Component>> _components;
    UiRect* _rect = nullptr;
    int _lastSiblingIndex = 0; // readable to the end
    bool _active = true;
    bool _activeInHierarchy = false;
    bool _dying = false;

    glm::vec3 _localPosition{0};
    glm::quat _localRotation{1, 0, 0, 0};
    glm::vec3 _localScale{1};
    mutable bool _moved = true; // the world placement below is out of date
    mutable glm::vec3 _position{0};
    mutable glm::quat _rotation{1, 0, 0, 0};
    mutable glm::vec3 _scale{1};
};

/// Copies a template or a live object as the last child of `parent`, or to the root of the active scene. References
/// inside the copied tree follow the copy; all others stay. When this returns, the copy's components are created and
/// enabled, but not started.
SceneObject& Instantiate(const SceneObject& original, SceneObject* parent = nullptr);
/// Copies the object of a component and gives the copy's own component.
template<class T>
requires std::is_base_of_v<Component, T> T& Instantiate(const T& original, SceneObject* parent = nullptr);

/// Ends an object or component with this frame. Until then it stays readable, but gets no callbacks except
/// disabled and destroyed, no input and no picture, and searches pass it over.
void Destroy(SceneObject* object);
void Destroy(Component* component);
/// Ends it at once. Its memory lives until the frame ends, so an object may do this to itself.
void DestroyNow(SceneObject* object);
void DestroyChildren(SceneObject& parent);

// ---------------------------------------------------------------------------------------------------------------

template<class T>
T* SceneObject::Find() const
{
    for (const auto& component : _components)
        if (!component->_dying)
            if (auto* found = dynamic_cast<T*>(component.get()))
                return found;
    return nullptr;
}

template<class T>
std::vector<T*> SceneObject::FindAll() const
{
    std::vector<T*> found;
    for (const auto& component : _components)
        if (auto* match = component->_dying ? nullptr : dynamic_cast<T*>(component.get()))
            found.push_back(match);
    return found;
}

template<class T>
T* SceneObject::FindAbove() const
{
    for (const SceneObject* object = this; object; object = object->_parent)
        if (T* found = object->Find<T>())
            return found;
    return nullptr;
}

template<class T>
T* SceneObject::FindBelow() const
{
    if (T* found = Find<T>())
        return found;
    for (const SceneObject* child : _children)
        if (T* found = child->FindBelow<T>())
            return found;
    return nullptr;
}

template<class T>
void SceneObject::Collect(std::vector<T*>& found, bool alsoInactive) const
{
    if (!alsoInactive && !_activeInHierarchy)
        return;
    for (const auto& component : _components)
        if (auto* match = component->_dying ? nullptr : dynamic_cast<T*>(component.get()))
            found.push_back(match);
    for (const SceneObject* child : _children)
        child->Collect(found, alsoInactive);
}

template<class T>
std::vector<T*> SceneObject::FindAllBelow(bool alsoInactive) const
{
    std::vector<T*> found;
    Collect(found, alsoInactive);
    return found;
}

template<class T>
T* Component::Find() const
{
    return _object->Find<T>();
}
template<class T>
T* Component::FindAbove() const
{
    return _object->FindAbove<T>();
}
template<class T>
T* Component::FindBelow() const
{
    return _object->FindBelow<T>();
}

Component& CopiedComponent(const Component& original, SceneObject& copy);

template<class T>
requires std::is_base_of_v<Component, T> T& Instantiate(const T& original, SceneObject* parent)
{
    return static_cast<T&>(CopiedComponent(original, Instantiate(original.Object(), parent)));
}
