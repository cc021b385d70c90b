#pragma once

#include "engine/scene/Component.h"

/// The base of the windows from before there were stacks.
class WindowScript : public Component
{
public:
    void Close();

    DESCRIBE(WindowScript, (Component), (Close))
};
