#pragma once

#include "ui/menus/DefaultMenu.h"

/// Takes all input while the player watches a scripted sequence.
class EmptyBlockingWindow : public DefaultMenu
{
public:
    DESCRIBE(EmptyBlockingWindow, (DefaultMenu), ())
};
