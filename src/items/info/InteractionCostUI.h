#pragma once

#include "engine/core/Color.h"
#include "engine/core/Sprite.h"
#include "hud/overlays/OffscreenIndicatorUI.h"
#include "progression/reputation/ReputationRequirement.h"
#include "store/StoreCost.h"

#include <string>
#include <vector>

class BaseItemScript;
class Button;
class ClearProgressBar;
class Graphic;
class Image;
class Label;
class Localize_Text;

/// What it takes to do something with an object of the board: floats above it and shows at a glance whether the player
/// has it. It is filled once by one of the Populate functions and then follows what changes.
class InteractionCostUI : public OffscreenIndicatorUI
{
public:
    // Its parts, of which any may be missing.
    Ref<Image> energyIcon; // of the price
    Ref<Label> energyText;
    Ref<Image> itemIcon;
    Ref<Label> itemText;
    Ref<Label> levelText;
    Ref<Label> actionText;
    Ref<Localize_Text> localizedActionText; // on that label; with it the word follows the language
    Ref<Localize_Text> placeName;           // on the signpost of closed land
    Ref<Image> discoveredItemIcon;
    Ref<Label> trophyLabel;
    Ref<SceneObject> levelReqObject, reputationRequirementElement, discoveredItemReqObject;
    Ref<SceneObject> completeBadgeObject, cookBadgeObject, cookingBadgeObject;
    Ref<Graphic> background;
    Sprite originalBgSprite, disabledBgSprite;       // for a background that is a picture
    Color disabledBackground{0.75f, 0.73f, 0.7f, 1}; // for any other
    Ref<ClearProgressBar> bar;
    Ref<Button> interactButton;
    Ref<Button> fastGimmeButton; // in the developers' fast mode it grants the items that are wanted
    Sprite originalButtonBgSprite, disabledButtonBgSprite; // for a button that is a picture
    Ref<SceneObject> pressAnimation;                       // what bounces
    std::string disabledTextStyle = "Disabled";
    bool stayOnScreenWhenReady = false;
    bool disableTextMaterialSwapping = false;
    bool hideButtonWhileCooking = false;

    void Populate(const Purchasing::StoreCost& cost, int level, int progress = 0, int maxProgress = 0,
                  const Sprite& overrideIcon = {});
    void PopulateItem(BaseItemScript& item, int quantity, int level, const Sprite& overrideIcon = {});
    void PopulateEnergy(int energy, int level, int progress, int maxProgress);
    void PopulateForemanCost(const Purchasing::StoreCost& cost, int level, int progress, int maxProgress);
    /// Only a level, and no price.
    void PopulateLevel(int level);

    void SetActionText(const std::string& text);
    void SetReputationRequirements(const std::vector<ReputationRequirement>& requirements);
    /// The first item counts.
    void SetDiscoveredItemRequirement(BaseItemScript* item);
    /// Whether requirements that aren't met are shown. It takes effect with the next change.
    void SetReqVisible(bool visible) { _reqVisible = visible; }
    void BounceButton();

    DESCRIBE(InteractionCostUI, (OffscreenIndicatorUI),
             (energyIcon, energyText, itemIcon, itemText, levelText, actionText, localizedActionText, placeName,
              discoveredItemIcon, trophyLabel, levelReqObject, reputationRequirementElement, discoveredItemReqObject,
              completeBadgeObject, cookBadgeObject, cookingBadgeObject, background, originalBgSprite, disabledBgSprite,
              disabledBackground, bar, interactButton, fastGimmeButton, originalButtonBgSprite, disabledButtonBgSprite,
              pressAnimation, disabledTextStyle, stayOnScreenWhenReady, disableTextMaterialSwapping,
              hideButtonWhileCooking))

private:
    struct Requirements
    {
        bool level, discovered, reputation;
        bool AreMet() const { return level && discovered && reputation; }
    };

    void OnCreated() override;
    void OnLateFrame() override;

    void SetNeedsUpdate() { _needsUIUpdate = true; }
    void Subscribe();
    void ItemDiscovered(int itemID);
    Requirements TestRequirements() const;
    void UpdateUI();
    void ShowPrice(const Requirements& requirements);
    void ShowItemPrice(const Requirements& requirements);
    void ShowAction(const std::string& key);
    void ShowWhetherPayable(bool canPay);
    void FastGimmeReward();
    Routine Bounce();

    Purchasing::StoreCost _cost;
    Sprite _overrideIcon;
    int _levelMin = 0;
    int _progress = 0, _maxProgress = 0;
    Ref<BaseItemScript> _discoveredItemRequired;
    std::vector<ReputationRequirement> _reputationRequirements;
    std::string _actionTextString, _originalTextStyle;
    Color _energyTextColor, _backgroundColor;
    RoutineHandle _bounce;
    bool _reqVisible = true;
    bool _subscribed = false;
    bool _isReady = false;
    bool _needsUIUpdate = false;
};
