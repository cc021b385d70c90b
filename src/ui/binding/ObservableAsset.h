#pragma once

#include "engine/content/DataAsset.h"
#include "ui/binding/IObservable.h"

/// An authored asset whose properties views can follow.
class ObservableAsset : public DataAsset, public IObservable
{
public:
    DESCRIBE(ObservableAsset, (DataAsset), ())
};
