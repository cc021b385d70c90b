#pragma once

#include "ui/binding/ObservableComponent.h"

class BaseItemScript;

/// The base of everything that an item can do.
class ItemComponent : public ObservableComponent
{
public:
    /// The item on the same object; none on objects that are no items.
    BaseItemScript* BaseItem() const;

    DESCRIBE(ItemComponent, (ObservableComponent), ())

private:
    mutable Ref<BaseItemScript> _baseItem;
};
