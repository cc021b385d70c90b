#pragma once

#include "items/model/ItemComponent.h"

/// An item that has done its work once the end of its chain is known: another takes its place.
class ReplaceIfLastItemDiscovered : public ItemComponent
{
public:
    Ref<BaseItemScript> replaceWith;

    void CheckDiscovered();

    DESCRIBE(ReplaceIfLastItemDiscovered, (ItemComponent), (replaceWith, CheckDiscovered))

private:
    void OnStart() override;
    void CompendiumManager_ItemDiscovered(int itemID);

    Ref<const BaseItemScript> _lastMergeItem;
};
