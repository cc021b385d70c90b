#pragma once

#include "engine/scene/Component.h"

class Image;
class ItemStorageCategoryLimit;
class Label;

/// How full the pantry is.
class ItemLimitView : public Component
{
public:
    Ref<Label> fillLabel; // either may be missing
    Ref<Image> fillImage;
    Ref<ItemStorageCategoryLimit> shownLimit;

    DESCRIBE(ItemLimitView, (Component), (fillLabel, fillImage, shownLimit))

private:
    void OnFrame() override;

    int _shownCount = -1, _shownMax = -1;
};
