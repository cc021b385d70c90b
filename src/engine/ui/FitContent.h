#pragma once

#include "engine/ui/UiRect.h"

/// Makes its rectangle as large as what it holds: the children of a list, or a text.
class FitContent : public Component
{
public:
    bool horizontal = false;
    bool vertical = true;

    DESCRIBE(FitContent, (Component), (horizontal, vertical))

private:
    void OnCreated() override;
    void OnEnabled() override;
    void OnDisabled() override;
};
