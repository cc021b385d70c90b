/*
 * Registers the observable base types, and subscribes a lazy object to its sources with its first
 * listener and unsubscribes it with its last.
 */
#include "ui/binding/ObservableObjectBase.h"

#include "engine/core/Types.h"
#include "ui/binding/ObservableAsset.h"
#include "ui/binding/ObservableComponent.h"

REGISTER_TYPE(ObservableObjectBase)
REGISTER_TYPE(LazySubscribingObservableObject)
REGISTER_TYPE(ObservableComponent)
REGISTER_TYPE(ObservableAsset)

void LazySubscribingObservableObject::ListenersChanged()
{
    const bool wanted = HasPropertyChangedListeners();
    // Further listeners in between change nothing.
    if (wanted == _subscribed)
        return;
    wanted ? Subscribe() : Unsubscribe();
    _subscribed = wanted;
}
