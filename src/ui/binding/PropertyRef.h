#pragma once

#include "engine/core/Event.h"
#include "engine/core/Types.h"
#include "ui/binding/IObservable.h"

class GenericViewBase;
class SceneObject;

/// A binding to a public member of some object: it reads and writes the member and tells when its value may have
/// changed. Content writes it as one text: how the object is found, then the type and the member.
///
///     "parent Quests.QuestViewModel.QuestName"   from the nearest view above that shows such an object
///     "view @../Card Quests.QuestViewModel"       from that very view; without a member the object itself
///     "static Managers.QuestManager.ViewModel"    a static member
///     "manual @Stats/CookSpeed Stat.Value"        an authored object
///     "manual Quests.QuestViewModel"              an object that code sets: ManualTargetObject
class PropertyRef
{
public:
    enum class TargetMode
    {
        Manual,
        Parent,
        Static,
        ViewRef
    };

    PropertyRef() = default;
    PropertyRef(const TypeInfo& staticType, std::string memberName);
    PropertyRef(const ObjectRef& target, std::string memberName);
    /// A copy is bound the same way, but nobody listens to it and it has no object from code.
    PropertyRef(const PropertyRef& other);
    PropertyRef& operator=(const PropertyRef& other);

    bool IsValid() const;
    const TypeInfo* TargetType() const;
    /// The class of the objects that the member holds; none for numbers, texts and the like.
    const TypeInfo* ValueType() const;
    ObjectRef TargetObject() const;

    ObjectRef ManualTargetObject() const;
    void SetManualTargetObject(const ObjectRef& target);

    /// T's default when there is nothing to read. Throws TypeError when the member is of another type.
    template<class T>
    T GetValue() const
    {
        const std::optional<Value> value = Read();
        return value ? value->As<T>() : T();
    }
    /// Writes the member, if there is one, and tells the object's other views.
    void SetValue(const Value& value);

    /// Hears that the value may have changed. Objects are watched only while somebody listens.
    [[nodiscard]] Subscription AddValueChanged(std::function<void()> handler);
    template<class Owner, class Method>
    void AddValueChanged(Owner* owner, Method method)
    {
        _valueChanged.Add(owner, method);
        UpdateSubscription();
    }
    template<class Owner, class Method>
    void RemoveValueChanged(Owner* owner, Method method)
    {
        _valueChanged.Remove(owner, method);
        UpdateSubscription();
    }

    void Read(const Json& json, JsonReader& reader);
    void Write(Json& json) const;
    template<class Follow>
    void FollowReferences(const Follow& follow);

private:
    std::optional<Value> Read() const;
    const Member* FindMember() const;
    bool IsWanted(const ObjectRef& object) const;
    void FindParentView() const;
    void UpdateSubscription();
    void SetSubscribed(bool subscribed) const;
    void WatchTarget() const;
    void ViewChanged(const PropertyChangedEventArgs& notice) const;

    TargetMode _targetMode = TargetMode::Manual;
    std::string _targetPropertyName;
    std::string _targetTypeName;
    Ref<SceneObject> _parentReference; // the object that holds this reference
    Ref<Referable> _manualTargetObject;

    mutable Ref<GenericViewBase> _viewReference;
    mutable const TypeInfo* _targetType = nullptr;
    mutable const Member* _member = nullptr;
    mutable bool _isResolved = false;
    mutable ObjectRef _dynamicTargetObject;

    Event<> _valueChanged;
    std::shared_ptr<PropertyRef*> _self; // for subscriptions that may outlive this reference
    mutable Subscription _viewNotices, _targetNotices;
    mutable bool _isSubscribed = false;
};

template<class Follow>
void PropertyRef::FollowReferences(const Follow& follow)
{
    const auto move = [&](auto& reference)
    {
        using Target = std::remove_reference_t<decltype(*reference)>;
        if (auto* target = dynamic_cast<Referable*>(reference.Get()))
            reference = dynamic_cast<Target*>(static_cast<Referable*>(follow(target)));
    };
    move(_parentReference);
    move(_viewReference);
    move(_manualTargetObject);
}
