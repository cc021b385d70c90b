#pragma once

#include "engine/core/Event.h"

#include <string_view>
#include <vector>

class IObservable;

/// Says what changed: one property, several, or everything when it names nothing.
struct PropertyChangedEventArgs
{
    std::string_view PropertyName;
    const std::vector<std::string_view>* PropertyNames = nullptr;

    bool MatchesProperty(std::string_view property) const;
};

using PropertyChangedEventHandler = std::function<void(IObservable& sender, const PropertyChangedEventArgs&)>;

/// An object that tells by name which of its properties changed, so that views can follow it. A listener that fails
/// ends the notice, and the failure reaches whoever raised it.
///
///     RaisePropertyChanged("goldAmount");
class IObservable
{
public:
    virtual ~IObservable() = default;

    /// Listens for as long as the subscription lives, or together with an owner:
    ///     wallet->AddPropertyChanged(this, &GoldReadout::OnWalletChanged);
    [[nodiscard]] Subscription AddPropertyChanged(PropertyChangedEventHandler handler);
    template<class Owner, class Method>
    void AddPropertyChanged(Owner* owner, Method method)
    {
        _propertyChanged.Add(owner, method);
        ListenersChanged();
    }
    template<class Owner, class Method>
    void RemovePropertyChanged(Owner* owner, Method method)
    {
        _propertyChanged.Remove(owner, method);
        ListenersChanged();
    }

    /// Without a name everything may have changed.
    virtual void RaisePropertyChanged(std::string_view propertyName = {});
    virtual void RaisePropertiesChanged(const std::vector<std::string_view>& propertyNames);

protected:
    bool HasPropertyChangedListeners() const { return _propertyChanged.HasListeners(); }
    virtual void ListenersChanged() {}

private:
    Event<IObservable&, const PropertyChangedEventArgs&> _propertyChanged;
    std::shared_ptr<IObservable*> _self; // for subscriptions that may outlive this object
};
