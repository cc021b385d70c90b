#pragma once

#include "engine/core/DateTime.h"
#include "engine/core/Sprite.h"
#include "ui/menus/DefaultMenu.h"

class Button;
class Image;
class Label;
class PriceButtonLook;

struct SpecialOfferMenuParam
{
    std::function<void()> OnBuyAction = {}, OnCloseAction = {}; // each may be empty
    int cost = 0;                                               // gems
    DateTime expirationTime = {};
    std::string descriptionText = {};
    Sprite offerSprite = {};
};

/// Offers something for gems until a time. The caller's action tests, charges and grants.
class SpecialOfferWindow : public DefaultMenu
{
public:
    Ref<Label> costLabel, expirationTimeLabel, descriptionLabel;
    Ref<Image> offerImage;
    Ref<Button> buyButton, closeButton;
    Ref<PriceButtonLook> look;

    void Setup(const SpecialOfferMenuParam& param);
    void OnClickCloseButton() { CloseMenuWithSound(); }

    DESCRIBE(SpecialOfferWindow, (DefaultMenu),
             (costLabel, expirationTimeLabel, descriptionLabel, offerImage, buyButton, closeButton, look,
              OnClickCloseButton))

private:
    void OnFrame() override;
    void Answer(std::function<void()> SpecialOfferMenuParam::*action);

    std::optional<SpecialOfferMenuParam> _offer; // until it is answered
};
