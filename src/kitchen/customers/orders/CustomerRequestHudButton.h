#pragma once

#include "engine/core/Color.h"
#include "engine/scene/Component.h"
#include "params/records/RecipeInfo.h"

#include <optional>

class ApplianceScript;
class BaseItemScript;
class Graphic;
class Image;
class Label;
class NPCTrader;

/// A customer's wish on the HUD: says how far it is, and leads to the next step. It goes with its customer.
class CustomerRequestHudButton : public Component
{
public:
    Ref<Image> iconImage;
    Ref<Graphic> bg;
    Ref<Label> statusText;
    Color defaultBg, ctaBg, disabledBg; // while it cooks, wants a tap, lacks something

    void Populate(NPCTrader& customer);
    void UpdateUI();
    NPCTrader* Customer() const { return _customer; }
    bool IsOver() const;
    /// The next step takes a tap and nothing else.
    bool IsReady() const { return _canServe || _isDoneCooking || _canCook; }
    void ButtonWasPressed();
    void ShowOrder();

    DESCRIBE(CustomerRequestHudButton, (Component),
             (iconImage, bg, statusText, defaultBg, ctaBg, disabledBg, ButtonWasPressed, ShowOrder))

private:
    using Recipe = PryxParameters::RecipeInfo;

    void OnEnabled() override;
    void OnDisabled() override;
    void OnFrame() override;
    void MarkStale() { _isStale = true; }
    void UpdateStatus();
    void Consider(const Recipe& recipe);
    void UpdateText() const;
    void Say(const char* text, const Color& color) const;

    Ref<NPCTrader> _customer;
    Ref<ApplianceScript> _appliance;
    std::optional<Recipe> _recipeInfo;
    Ref<BaseItemScript> _missingItem; // an ingredient or an appliance
    bool _canServe = false, _isCooking = false, _isDoneCooking = false, _canCook = false;
    bool _isInUse = false; // its appliance cooks something else
    bool _isStale = false;
};
