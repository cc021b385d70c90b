/*
 * Declares the component that links an upgrade chain to the widgets of its buy button. The widgets
 * and styles are described fields, while buying is private and reached through the click handler
 * that OnStart adds. Refresh is open to others for when the price or the purse has changed.
 */
#pragma once

#include "engine/core/Color.h"
#include "engine/scene/Component.h"
#include "ui/binding/PropertyRef.h"

class Button;
class Image;
class Label;
class Panel;

namespace Purchasing
{
struct StoreCost;
}
namespace Stats
{
class StatUpgradeChain;

/// Sells the next level of an upgrade chain and shows what it costs.
class UpgradeButton : public Component
{
public:
    // Takes precedence over the reference below.
    Ref<StatUpgradeChain> upgradeChain;
    PropertyRef upgradeChainReference; // asked when no chain is set

    Ref<Button> upgradeButton;
    Ref<Panel> upgradeButtonImage;
    Ref<Label> upgradeButtonText;
    Ref<Label> costText, costText2;
    Ref<Image> costIcon, costIcon2;
    Ref<SceneObject> secondCostObject; // shown when there are two prices
    // Refresh makes exactly one of these two active.
    Ref<SceneObject> hideWhenNoUpgrade, showWhenNoUpgrade;
    Color disabledButtonColor{0.75f, 0.73f, 0.7f, 1};
    std::string disabledTextStyle = "Quiet";
    // For a single price that can't be paid; disabledTextStyle is for the button's own text.
    std::string insufficientMoneyStyle = "Disabled";

    void Refresh();

    DESCRIBE(UpgradeButton, (Component),
             (upgradeChain, upgradeChainReference, upgradeButton, upgradeButtonImage, upgradeButtonText, costText,
              costText2, costIcon, costIcon2, secondCostObject, hideWhenNoUpgrade, showWhenNoUpgrade,
              disabledButtonColor, disabledTextStyle, insufficientMoneyStyle, Refresh))

private:
    void OnStart() override;
    void Buy();
    void Improve();
    StatUpgradeChain* Chain() const;
    void ShowPrice(const Purchasing::StoreCost& price, Label* text, Image* icon) const;

    // The look to return to when the cost can be paid again.
    Color _originalButtonColor;
    std::string _originalTextStyle;
};
}
