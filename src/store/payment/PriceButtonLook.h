#pragma once

#include "engine/core/Color.h"
#include "engine/scene/Component.h"

class Label;
class Panel;

/// How a button that pays looks: as it was authored, or grey with a red price while the player has too little.
class PriceButtonLook : public Component
{
public:
    // Each may be missing.
    Ref<Panel> buttonImage;
    Ref<Label> buttonText, costText;

    Color disabledButtonColor{0.86f, 0.82f, 0.76f, 1};
    std::string disabledTextStyle = "Quiet";
    std::string disabledTextCostStyle = "Disabled";

    void ShowAffordable(bool canAfford);

    DESCRIBE(PriceButtonLook, (Component),
             (buttonImage, buttonText, costText, disabledButtonColor, disabledTextStyle, disabledTextCostStyle))

private:
    void OnCreated() override;

    Color _originalButtonColor;
    std::string _originalTextStyle;
};
