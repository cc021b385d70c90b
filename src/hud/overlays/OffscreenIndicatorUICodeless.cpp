#include "engine/core/Types.h"
#include "engine/scene/SceneObject.h"
#include "hud/overlays/OffscreenIndicatorUI.h"
#include "ui/binding/PropertyRef.h"

namespace
{
/// Points at its object while a bound value says that it is worth it.
class OffscreenIndicatorUICodeless : public OffscreenIndicatorUI
{
public:
    PropertyRef enableOffscreenProperty;
    Ref<SceneObject> disableWhenOffscreen; // shown only while the object is on the screen

    DESCRIBE(OffscreenIndicatorUICodeless, (OffscreenIndicatorUI), (enableOffscreenProperty, disableWhenOffscreen))

private:
    void OnCreated() override
    {
        OffscreenIndicatorUI::OnCreated();
        ReadProperty();
        enableOffscreenProperty.AddValueChanged(this, &OffscreenIndicatorUICodeless::ReadProperty);
    }

    void OnLateFrame() override
    {
        TrackAndClampToScreen();
        if (disableWhenOffscreen)
            disableWhenOffscreen->SetActive(!IsOffscreen());
    }

    void ReadProperty() { OffscreenEnabled = enableOffscreenProperty.GetValue<bool>(); }
};
REGISTER_TYPE(OffscreenIndicatorUICodeless)
}
