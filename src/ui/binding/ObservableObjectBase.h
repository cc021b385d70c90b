#pragma once

#include "engine/core/Described.h"
#include "ui/binding/IObservable.h"

/// A plain object that views can follow; the base of view models. Views hold it by shared_ptr.
class ObservableObjectBase : public Described, public IObservable
{
public:
    DESCRIBE(ObservableObjectBase, (), ())
};

/// A view model that listens to its own sources only while somebody listens to it.
class LazySubscribingObservableObject : public ObservableObjectBase
{
public:
    DESCRIBE(LazySubscribingObservableObject, (ObservableObjectBase), ())

protected:
    bool Subscribed() const { return _subscribed; }
    virtual void Subscribe() = 0;
    virtual void Unsubscribe() = 0;

private:
    void ListenersChanged() override;

    bool _subscribed = false;
};
