/*
 * Binds to a type or one of its members, and reads, writes and follows the value. The mode decides
 * where the target comes from: a static binding has none, a manual one is given its object, and
 * the other two ask a view for the object it shows. Reading, writing and watching all go through
 * TargetObject. The reference listens to its view and target only while it has listeners itself,
 * and the view it finds is remembered even by const methods.
 */
#include "ui/binding/PropertyRef.h"

#include "engine/core/TypeUtil.h"
#include "engine/scene/SceneObject.h"
#include "ui/binding/GenericView.h"

namespace
{
TypeUtil::BindingFlags FlagsOf(PropertyRef::TargetMode mode)
{
    return mode == PropertyRef::TargetMode::Static ? TypeUtil::BindingFlags::Static : TypeUtil::BindingFlags::Instance;
}

std::string BindableNames(const TypeInfo& type, TypeUtil::BindingFlags flags)
{
    std::string names;
    for (const auto& members : {TypeUtil::GetAllFields(type, flags), TypeUtil::GetAllProperties(type, flags)})
        for (const Member* member : members)
            names += fmt::format(" {}", member->name);
    return names;
}
}

PropertyRef::PropertyRef(const TypeInfo& staticType, std::string_view memberName)
    : _targetMode(TargetMode::Static), _targetType(&staticType)
{
    FindMember(memberName);
}

PropertyRef::PropertyRef(const ObjectRef& target, std::string_view memberName)
    : _targetType(target ? &TypeInfo::Of(*target.Get()) : nullptr), _dynamicTargetObject(target)
{
    FindMember(memberName);
}

PropertyRef::PropertyRef(const PropertyRef& other)
{
    *this = other;
}

// Copies what is bound, not who listens: this reference keeps its own listeners and follows the
// new target for them.
PropertyRef& PropertyRef::operator=(const PropertyRef& other)
{
    if (this == &other)
        return *this;
    // The running subscriptions belong to the old view and target, so they end before these are
    // replaced.
    SetSubscribedToEvents(false);
    _targetMode = other._targetMode;
    _targetType = other._targetType;
    _member = other._member;
    _parentReference = other._parentReference;
    _manualTargetObject = other._manualTargetObject;
    _viewReference = other._viewReference;
    _dynamicTargetObject = other._dynamicTargetObject;
    UpdateSubscription();
    return *this;
}

// A field wins over a property of the same name. An unknown name leaves _member null, and the
// caller decides whether that is a mistake.
void PropertyRef::FindMember(std::string_view name)
{
    const auto flags = FlagsOf(_targetMode);
    _member = nullptr;
    if (!_targetType || name.empty())
        return;
    _member = TypeUtil::GetField(*_targetType, name, flags);
    if (!_member)
        _member = TypeUtil::GetProperty(*_targetType, name, flags);
}

void PropertyRef::Read(const Json& json, JsonReader& reader)
{
    const std::string text = json.is_string() ? json.get<std::string>() : "";
    std::vector<std::string> words;
    // Splits at each single space. Two spaces in a row yield an empty word, which makes the count
    // or the reference below wrong.
    for (std::size_t start = 0, end; start < text.size(); start = end + 1)
    {
        end = std::min(text.find(' ', start), text.size());
        words.push_back(text.substr(start, end - start));
    }
    static const std::map<std::string, TargetMode, std::less<>> modes{{"manual", TargetMode::Manual},
                                                                      {"parent", TargetMode::Parent},
                                                                      {"static", TargetMode::Static},
                                                                      {"view", TargetMode::ViewRef}};
    const auto mode = words.empty() ? modes.end() : modes.find(words[0]);
    const bool hasReference = words.size() == 3 && words[1].starts_with('@');
    const bool wantsReference = mode != modes.end() && mode->second == TargetMode::ViewRef;
    const bool takesReference = wantsReference || (mode != modes.end() && mode->second == TargetMode::Manual);
    // Two words suit each mode but "view", which can't do without its reference. Three are for
    // "view" and "manual", and the middle one must start with '@'; "parent @x Type" is refused.
    if (mode == modes.end() || !(words.size() == 2 ? !wantsReference : hasReference && takesReference))
        reader.Fail("a binding is wanted here, like \"parent Quests.QuestViewModel.QuestName\"");

    *this = {};
    _targetMode = mode->second;
    const std::string& bound = words.back();
    // The whole text is tried as a type first, since type names contain dots themselves.
    // "Quests.QuestViewModel.QuestName" is no type, so the last dot splits it into the type
    // "Quests.QuestViewModel" and the member "QuestName".
    _targetType = TypeInfo::FindAnywhere(bound);
    if (const std::size_t dot = bound.rfind('.'); !_targetType && dot != std::string::npos)
    {
        _targetType = TypeInfo::FindAnywhere(bound.substr(0, dot));
        FindMember(bound.substr(dot + 1));
        if (_targetType && !_member)
            reader.Fail(fmt::format("{} has no member '{}' that can be bound; it has:{}", _targetType->fullName,
                                    bound.substr(dot + 1), BindableNames(*_targetType, FlagsOf(_targetMode))));
    }
    if (!_targetType)
        reader.Fail(fmt::format("there is no type '{}'", bound));
    if (!IsValid())
        reader.Fail("a static binding names a member");

    const auto resolve = [&](auto& reference, const std::string& to, const JsonReader::Fits& fits)
    {
        using Target = std::remove_reference_t<decltype(*reference)>;
        reference = dynamic_cast<Target*>(reader.Resolve(to, fits));
        if (!reference)
            reader.Fail(fmt::format("{} is not what this binding needs", to));
    };
    const auto isOf = [](const TypeInfo& type)
    { return [&type](const Described& object) { return TypeInfo::Of(object).IsA(type); }; };
    if (_targetMode == TargetMode::ViewRef)
        resolve(_viewReference, words[1], isOf(TypeInfo::Of<GenericViewBase>()));
    else if (hasReference)
        resolve(_manualTargetObject, words[1], isOf(*_targetType));
    // The object from whose parent View starts to climb.
    if (_targetMode == TargetMode::Parent)
        resolve(_parentReference, "@.", isOf(TypeInfo::Of<SceneObject>()));
}

void PropertyRef::Write(Json& json) const
{
    json = nullptr; // what lives in a scene is not data
}

// Puts in place of each authored reference what the function returns for it. Null ones are not
// passed on, and a result of the wrong type clears the reference. The target set by code is left
// as it is.
void PropertyRef::FollowReferences(const std::function<Referable*(Referable*)>& follow)
{
    const auto move = [&](auto& reference)
    {
        using Target = std::remove_reference_t<decltype(*reference)>;
        if (reference)
            reference = dynamic_cast<Target*>(follow(reference.Get()));
    };
    move(_parentReference);
    move(_viewReference);
    move(_manualTargetObject);
}

// Without a member the bound object itself is the value. The result is null for a member whose
// type names no object type, and View passes over a view of that kind.
const TypeInfo* PropertyRef::ValueType() const
{
    if (!IsValid())
        return nullptr;
    if (!_member)
        return _targetType;
    return _member->type->object ? TypeInfo::Find(*_member->type->object) : nullptr;
}

bool PropertyRef::Fits(const ObjectRef& object) const
{
    return object && _targetType && TypeInfo::Of(*object.Get()).IsA(*_targetType);
}

/// The view from which the target is read. Above the own object, the nearest one that shows the wanted type.
GenericViewBase* PropertyRef::View() const
{
    if (_targetMode == TargetMode::ViewRef)
        return _viewReference;
    const auto fits = [&](const GenericViewBase& view)
    {
        const TypeInfo* shown = view.ValueType();
        return shown && shown->IsA(*_targetType);
    };
    // The search starts at the parent, so a view bound this way can't find itself.
    if (!_parentReference || !_parentReference->Parent())
        return nullptr;
    // The remembered view is kept while it shows a fitting type, even if a nearer one has appeared
    // since.
    if (_viewReference && fits(*_viewReference))
        return _viewReference;

    _viewReference = nullptr;
    for (const SceneObject* object = _parentReference->Parent(); object && !_viewReference; object = object->Parent())
        if (object->IsActiveInHierarchy())
            for (GenericViewBase* view : object->FindAll<GenericViewBase>())
                if (fits(*view))
                {
                    _viewReference = view;
                    break;
                }
    // The exchange sets the flag as it reads it, so the mistake is logged once per reference and
    // not on each read.
    if (!_viewReference && !std::exchange(_isToldToBeLost, true))
        Log::Mistake("{} is bound to a {}, but no view above it shows one", _parentReference->GetScenePath(),
                     _targetType->fullName);
    // The view was found or lost during a plain read, after subscribing, so the notices have to be
    // moved to it. While SetSubscribedToEvents is itself at work this is skipped: it would
    // recurse, and that method attaches to the view afterwards anyway.
    if (_subscribedToEvents && !_subscribedChanging)
    {
        SetSubscribedToEvents(false);
        SetSubscribedToEvents(true);
    }
    return _viewReference;
}

ObjectRef PropertyRef::TargetObject() const
{
    if (!IsValid() || _targetMode == TargetMode::Static)
        return {};
    if (_targetMode == TargetMode::Manual)
        return ManualTargetObject();
    const GenericViewBase* view = View();
    const Value shown = view ? view->Value() : Value();
    // A view may show a plain value such as a text, which gives no target.
    return shown.Object() ? *shown.Object() : ObjectRef();
}

ObjectRef PropertyRef::ManualTargetObject() const
{
    const ObjectRef authored(_manualTargetObject.Get());
    // The object set by code goes first, and the authored one steps in when that is missing or of
    // the wrong type. If neither fits, the former is returned all the same, so callers test it
    // with Fits.
    return !Fits(_dynamicTargetObject) && Fits(authored) ? authored : _dynamicTargetObject;
}

void PropertyRef::SetManualTargetObject(const ObjectRef& target)
{
    if (target == _dynamicTargetObject)
        return;
    _dynamicTargetObject = target;
    // Watches the new target before telling the listeners, so that changes they cause in it are
    // heard.
    if (_subscribedToEvents && !_subscribedChanging)
        WatchTarget();
    _valueChanged.Raise();
}

// Empty when there is nothing to read from, which differs from a member that holds no value.
std::optional<Value> PropertyRef::Read() const
{
    if (!IsValid())
        return {};
    if (_targetMode == TargetMode::Static)
        return _targetType->Get(*_member, nullptr);
    const ObjectRef target = TargetObject();
    if (!Fits(target))
        return {};
    return _member ? _targetType->Get(*_member, target.Get()) : Value(target);
}

void PropertyRef::SetValue(const Value& value)
{
    if (!IsValid() || !_member)
        return;
    if (_targetMode == TargetMode::Static)
        return _targetType->Set(*_member, nullptr, value);
    const ObjectRef target = TargetObject();
    if (!Fits(target))
        return;
    _targetType->Set(*_member, target.Get(), value);
    // Tells the other views of this object about the change, whether or not the value is a new
    // one. A static member has no object that could tell, so it returns earlier without a notice.
    if (auto* observable = target.As<IObservable>())
        observable->RaisePropertyChanged(_member->name);
}

Subscription PropertyRef::AddValueChanged(std::function<void()> handler)
{
    // Lets a subscription that outlives this reference end quietly. It must point to this very
    // object, so assignment doesn't copy it.
    if (!_self)
        _self = std::make_shared<PropertyRef*>(this);
    Subscription subscription = _valueChanged.Add(std::move(handler),
                                                  [self = std::weak_ptr(_self)]
                                                  {
                                                      if (const auto reference = self.lock())
                                                          (*reference)->UpdateSubscription();
                                                  });
    UpdateSubscription();
    return subscription;
}

// Brings the subscriptions in line with the number of listeners. It runs after one is added or
// removed and after an assignment.
void PropertyRef::UpdateSubscription()
{
    const bool isHeard = _valueChanged.HasListeners();
    if (isHeard)
        SetManualTargetObject(ManualTargetObject()); // an authored one is news to the first who listens
    SetSubscribedToEvents(isHeard);
}

void PropertyRef::SetSubscribedToEvents(bool subscribed) const
{
    // Asking for the present state does nothing, so moving to another view takes a false and then
    // a true, as in View.
    if (subscribed == _subscribedToEvents)
        return;
    _subscribedToEvents = subscribed;
    if (!subscribed)
    {
        _viewNotices.End();
        _targetNotices.End();
        return;
    }
    // The target first: finding it may find the view.
    _subscribedChanging = true;
    WatchTarget();
    _subscribedChanging = false;
    if (_viewReference)
        _viewNotices = _viewReference->AddPropertyChanged(
            [this](IObservable&, const PropertyChangedEventArgs& notice)
            {
                // GenericView raises this name when its value changes. A notice without a name
                // matches as well.
                if (!notice.MatchesProperty("Value"))
                    return;
                // The view may now show another object, so the old one must no longer be heard.
                if (_subscribedToEvents && !_subscribedChanging)
                    WatchTarget();
                _valueChanged.Raise();
            });
}

// Drops the old target and follows the present one. A target that isn't observable, or none at
// all, leaves nothing to hear, and then changes arrive through the view or SetManualTargetObject.
void PropertyRef::WatchTarget() const
{
    _targetNotices.End();
    const ObjectRef target = TargetObject();
    if (auto* observable = target.As<IObservable>())
        _targetNotices = observable->AddPropertyChanged(
            [this](IObservable&, const PropertyChangedEventArgs& notice)
            {
                // A binding to "QuestName" ignores a notice that names just other properties, and
                // hears one without a name.
                if (notice.MatchesProperty(MemberName()))
                    _valueChanged.Raise();
            });
}
