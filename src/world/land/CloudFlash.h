#pragma once

#include "engine/scene/Component.h"

/// Makes every cloud pulse that could be cleared now.
class CloudFlash : public Component
{
public:
    void Activate();
    void Deactivate();

    DESCRIBE(CloudFlash, (Component), (Activate, Deactivate))
};
