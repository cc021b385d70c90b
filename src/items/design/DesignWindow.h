#pragma once

#include "ui/menus/DefaultMenu.h"

#include <glm/vec2.hpp>
#include <optional>

/// Design mode: the player furnishes the decoration ground, cell by cell.
class DesignWindow : public DefaultMenu
{
public:
    /// While the window is seen. The board then answers only where it is tappable in design mode.
    static bool IsDesignMode() { return bool(_shown); }

    std::optional<glm::ivec2> SelectedSlot;

    void SetMenuToBeVisible(bool visible) override;
    void CloseMenu() override;

    DESCRIBE(DesignWindow, (DefaultMenu), ())

private:
    static inline Ref<DesignWindow> _shown;
};
