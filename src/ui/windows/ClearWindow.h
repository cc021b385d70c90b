#pragma once

#include "ui/menus/DefaultMenu.h"

#include <functional>

class Button;
class Label;

/// Asks whether to clear something for its price in energy.
class ClearWindow : public DefaultMenu
{
public:
    Ref<Label> titleText, energyText;
    Ref<Button> yesButton;

    void Populate(const std::string& title, int energy, const std::function<void()>& yesAction);

    DESCRIBE(ClearWindow, (DefaultMenu), (titleText, energyText, yesButton))
};
