/*
 * Fills the popup from the pack that was earned and grants that pack in the same call, so the
 * reward is paid on opening, not on closing.
 */
#include "store/ads/AdRewardReceivedPopup.h"

#include "engine/ui/Image.h"
#include "engine/ui/Label.h"
#include "engine/ui/UiLayout.h"
#include "store/MarketCategory.h"
#include "ui/binding/StringExtensions.h"

REGISTER_TYPE(AdRewardReceivedPopup)

void AdRewardReceivedPopup::Populate(const Purchasing::MarketCategoryItem& rewardItem)
{
    // The name is translated first, as it goes into the translated header as {1}.
    headerText->SetText(
        StringExtensions::GetLocalizedString(kLocalizationKey_Header_Text, rewardItem.Quantity(),
                                             StringExtensions::GetLocalizedString(rewardItem.DisplayName())));
    image->sprite = rewardItem.Icon();
    UiLayout::Run(); // the picture has no place yet
    rewardItem.pack->GrantContents(image->Object().Position(), true);
}
