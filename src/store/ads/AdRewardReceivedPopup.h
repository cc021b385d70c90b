/*
 * A menu with one header and one picture. Populate both fills it and grants the pack, so a second
 * call would grant it again.
 */
#pragma once

#include "ui/menus/DefaultMenu.h"

class Image;
class Label;

namespace Purchasing
{
struct MarketCategoryItem;
}

/// Shows what a video has earned, and grants it.
class AdRewardReceivedPopup : public DefaultMenu
{
public:
    static constexpr const char* kLocalizationKey_Header_Text = "{0} {1} RECEIVED!";

    Ref<Label> headerText;
    Ref<Image> image;

    void Populate(const Purchasing::MarketCategoryItem& rewardItem);

    DESCRIBE(AdRewardReceivedPopup, (DefaultMenu), (headerText, image))
};
