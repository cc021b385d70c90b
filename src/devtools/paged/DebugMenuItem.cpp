/*
 * Dresses a button from its data and, on a tap, flips a toggle before running the action. The
 * state is written to the data, and the colours are then read back from there.
 */
#include "devtools/paged/DebugMenuItem.h"

#include "engine/core/Types.h"
#include "engine/scene/SceneObject.h"
#include "engine/ui/Label.h"

REGISTER_TYPE(Tindlevark::Debug::DebugMenuItem)

namespace Tindlevark::Debug
{
void DebugMenuItem::SetupWithData(std::shared_ptr<DebugMenuData> debugMenuData)
{
    _debugMenuData = std::move(debugMenuData);
    debugText->SetText(Data().ButtonText);
    buttonImage->color = Data().ButtonColor.value_or(buttonImage->color);
    nestedIcon->SetActive(Data().IsNewPage);
    UpdateToggledState();
}

void DebugMenuItem::UpdateToggledState()
{
    const DebugMenuData& data = Data();
    if (!data.IsToggledOn)
        return;
    const bool isOn = *data.IsToggledOn;
    buttonImage->color =
        isOn ? data.ButtonToggledOnColor.value_or(buttonToggledOnColor) : data.ButtonColor.value_or(buttonColor);
    debugText->color = isOn ? data.ButtonToggledOnTextColor.value_or(buttonToggledOnTextColor)
                            : data.ButtonTextColor.value_or(buttonTextColor);
}

void DebugMenuItem::DidTapDebugMenuItem()
{
    // Asks whether there is a state at all, not whether it is on, so a toggle that is off is
    // flipped too.
    if (auto& isOn = _debugMenuData->IsToggledOn)
        isOn = !*isOn;
    // Comes before the action, since an action that opens a page clears the grid in which this
    // button stands.
    UpdateToggledState();
    Data().ButtonAction();
}
}
