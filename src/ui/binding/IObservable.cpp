/*
 * Keeps the listeners of an object and hands them notices by property name. ListenersChanged runs
 * after each addition or removal, which lets a subclass follow its own sources on demand.
 */
#include "ui/binding/IObservable.h"

#include <algorithm>

bool PropertyChangedEventArgs::MatchesProperty(std::string_view property) const
{
    const auto isEmpty = [](std::string_view name) { return name.empty(); };
    // An empty list counts as naming nothing, and so does a list of empty names. A list of "" and
    // "gold" matches just those two.
    if (PropertyName.empty() && (!PropertyNames || std::all_of(PropertyNames->begin(), PropertyNames->end(), isEmpty)))
        return true;
    return (!PropertyName.empty() && PropertyName == property) ||
           (PropertyNames && std::find(PropertyNames->begin(), PropertyNames->end(), property) != PropertyNames->end());
}

Subscription IObservable::AddPropertyChanged(PropertyChangedEventHandler handler)
{
    if (!_self)
        _self = std::make_shared<IObservable*>(this);
    // The subscription may end after this object is gone. Then _self has gone with it, the lock
    // fails and nothing is called.
    Subscription subscription = _propertyChanged.Add(std::move(handler),
                                                     [self = std::weak_ptr(_self)]
                                                     {
                                                         if (const auto observable = self.lock())
                                                             (*observable)->ListenersChanged();
                                                     });
    ListenersChanged();
    return subscription;
}

void IObservable::RaisePropertyChanged(std::string_view propertyName)
{
    if (HasPropertyChangedListeners())
        _propertyChanged.RaiseOrThrow(*this, {propertyName, nullptr});
}

void IObservable::RaisePropertiesChanged(const std::vector<std::string_view>& propertyNames)
{
    // The notice points to the caller's list and names, so a listener must copy what it wants to
    // keep.
    if (HasPropertyChangedListeners())
        _propertyChanged.RaiseOrThrow(*this, {{}, &propertyNames});
}
