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
    PropertyRef(const TypeInfo& staticType, std::string_view memberName);
    PropertyRef(const ObjectRef& target, std::string_view memberName);
    /// A copy is bound the same way, but nobody listens to it.
    PropertyRef(const PropertyRef& other);
    PropertyRef& operator=(const PropertyRef& other);

    bool IsValid() const { return _targetType && (_targetMode != TargetMode::Static || _member); }
    const TypeInfo* TargetType() const { return _targetType; }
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
    void FollowReferences(const std::function<Referable*(Referable*)>& follow);

private:
    std::optional<Value> Read() const;
    void FindMember(std::string_view name);
    bool Fits(const ObjectRef& object) const;
    GenericViewBase* View() const;
    void UpdateSubscription();
    void SetSubscribedToEvents(bool subscribed) const;
    void WatchTarget() const;
    std::string_view MemberName() const { return _member ? _member->name : std::string_view(); }

    TargetMode _targetMode = TargetMode::Manual;
    const TypeInfo* _targetType = nullptr;
    const Member* _member = nullptr;   // none: the target itself
    Ref<SceneObject> _parentReference; // the object that holds this reference
    Ref<Referable> _manualTargetObject;

    mutable Ref<GenericViewBase> _viewReference; // authored, or the one found above
    mutable bool _isToldToBeLost = false;        // that there is none was logged
    ObjectRef _dynamicTargetObject;

    Event<> _valueChanged;
    std::shared_ptr<PropertyRef*> _self; // for subscriptions that may outlive this reference
    mutable Subscription _viewNotices, _targetNotices;
    mutable bool _subscribedToEvents = false;
    mutable bool _subscribedChanging = false;
};
