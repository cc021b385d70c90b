#pragma once

#include "engine/scene/Component.h"

class Image;
class NPCTrader;

/// A customer's wish as a bare icon, for the HUD.
class CustomerThoughtBubble : public Component
{
public:
    Ref<Image> iconImage;

    void Show(NPCTrader& customer);

    DESCRIBE(CustomerThoughtBubble, (Component), (iconImage))

private:
    Ref<NPCTrader> _customer;
};
