/*
 * Ties one entry of a page to the widgets that show it. SetupWithData() has to come before the
 * other methods, because they reach the entry through a pointer that is empty until then.
 */
#pragma once

#include "devtools/paged/DebugMenuData.h"
#include "engine/scene/Component.h"

class Graphic;
class Label;

namespace Tindlevark::Debug
{
/// One button of a page.
class DebugMenuItem : public Component
{
public:
    Ref<Graphic> buttonImage;
    Ref<Label> debugText;
    Ref<SceneObject> nestedIcon; // says that it opens a page
    // Of a toggle whose data names none.
    Color buttonColor{210 / 255.f, 130 / 255.f, 221 / 255.f, 1}, buttonTextColor{0, 0, 0, 0};
    Color buttonToggledOnColor{1, 1, 1, 1}, buttonToggledOnTextColor{0, 0, 0, 1};

    void SetupWithData(std::shared_ptr<DebugMenuData> debugMenuData);
    const DebugMenuData& Data() const { return *_debugMenuData; }
    // Changes nothing for an entry that is no toggle.
    void UpdateToggledState();
    void DidTapDebugMenuItem();

    DESCRIBE(DebugMenuItem, (Component),
             (buttonImage, debugText, nestedIcon, buttonColor, buttonTextColor, buttonToggledOnColor,
              buttonToggledOnTextColor, DidTapDebugMenuItem))

private:
    // Owned together with the page, so a state set by a tap outlasts this button.
    std::shared_ptr<DebugMenuData> _debugMenuData;
};
}
