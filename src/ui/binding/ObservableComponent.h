#pragma once

#include "engine/scene/Component.h"
#include "ui/binding/IObservable.h"

/// A component whose properties views can follow.
class ObservableComponent : public Component, public IObservable
{
public:
    DESCRIBE(ObservableComponent, (Component), ())
};
