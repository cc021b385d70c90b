#pragma once

#include "engine/scene/Component.h"
#include "ui/binding/PropertyRef.h"

/// Makes the value of a list's entry the selection of that list. The entry's button calls it.
class SelectItemButtonAction : public Component
{
public:
    PropertyRef valueProperty;

    virtual void Activate();

    DESCRIBE(SelectItemButtonAction, (Component), (valueProperty, Activate))
};
