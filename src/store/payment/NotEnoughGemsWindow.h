#pragma once

#include "ui/menus/DefaultMenu.h"

class Label;

/// Tells how many gems are missing, and leads to where there are more.
class NotEnoughGemsWindow : public DefaultMenu
{
public:
    Ref<Label> gemsInfoLabel;

    void SetupWithRequiredGems(int requiredGems);
    void OnTapGetGems();

    DESCRIBE(NotEnoughGemsWindow, (DefaultMenu), (gemsInfoLabel, OnTapGetGems))
};
