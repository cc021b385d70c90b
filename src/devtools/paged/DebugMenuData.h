#pragma once

#include "engine/core/Color.h"

#include <functional>
#include <memory>
#include <optional>
#include <string>
#include <vector>

namespace Tindlevark::Debug
{
class DebugMenu;

/// One button of a page. Where it names no colour, the button's template does.
struct DebugMenuData
{
    std::string ButtonText;
    std::function<void()> ButtonAction;
    std::optional<Color> ButtonColor = {}, ButtonTextColor = {};
    std::optional<Color> ButtonToggledOnColor = {}, ButtonToggledOnTextColor = {};
    bool IsNewPage = false;
    std::optional<bool> IsToggledOn = {}; // none: it is no toggle

    /// A button that opens a page.
    static DebugMenuData NewPageData(const std::string& pageTitle, std::vector<DebugMenuData> pageItems,
                                     DebugMenu& debugMenu);
};

/// Copies share their buttons, so that a toggle is as it was left when its page is opened again.
struct DebugMenuPageData
{
    DebugMenuPageData(std::string tabText = {}, std::vector<DebugMenuData> debugMenuDatas = {});

    std::string DisplayText;
    std::vector<std::shared_ptr<DebugMenuData>> DebugMenuDatas;
};
}
