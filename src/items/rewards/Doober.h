#pragma once

#include "engine/scene/Component.h"

class Image;

/// One pickup on its way.
class Doober : public Component
{
public:
    Ref<Image> iconImage;

    DESCRIBE(Doober, (Component), (iconImage))
};
