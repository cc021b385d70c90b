/*
 * Unlocks a banner when the item is created, and ties the banner's view model to a label over the
 * item and to the window that a tap opens. OnCreated looks the view model up; without it neither
 * the label nor the window appears. The label waits in OnFrame until the item stands in a level at
 * an interactable place.
 */
#include "hud/overlays/ScreenSpaceItemUI.h"
#include "hud/overlays/UIScript.h"
#include "items/model/BaseItemScript.h"
#include "items/model/BaseItemTappableUI.h"
#include "items/model/ItemComponent.h"
#include "progression/ProgressionWindows.h"
#include "progression/gacha/GachaManager.h"
#include "ui/binding/GenericView.h"
#include "world/GameLevel.h"
#include "world/GroundManager.h"

namespace
{
/// A pedlar on the board. Being there unlocks a banner, and a tap opens it.
class GachaMerchant : public ItemComponent, public BaseItemTappableUI
{
public:
    std::string bannerKey = "banner_ingredients_gems";
    Ref<ScreenSpaceItemUI> labelTemplate; // bound to the banner

    void DidTapItemUi() override
    {
        if (_banner)
            ShowGachaWindow(ObjectRef(_banner));
    }

    DESCRIBE(GachaMerchant, (ItemComponent), (bannerKey, labelTemplate))

private:
    void OnCreated() override
    {
        Managers::GachaManager* draws = AppInterface::GachaManager;
        if (!draws)
            return;
        // Asked first, so a further merchant for the same banner doesn't send the unlock again.
        if (!draws->IsGachaBannerUnlocked(bannerKey))
            draws->UnlockGachaBanner(bannerKey);
        _banner = draws->ViewModel.Find(bannerKey);
    }

    void OnFrame() override
    {
        const BaseItemScript& item = *BaseItem();
        if (hasShownUI || !_banner || !item.Level || !item.Level->Ground->IsPositionInteractable(item.GetGridPoint()))
            return;
        // Never reset, so the label is made once for each merchant, even if its place stops being
        // interactable later.
        hasShownUI = true;
        item.UI()->ShowUI(*labelTemplate)->Find<GenericViewBase>()->SetManualTarget(ObjectRef(_banner));
    }

    std::shared_ptr<Gacha::GachaBannerViewModel> _banner; // none when the tables have dropped it
    bool hasShownUI = false;
};
REGISTER_TYPE(GachaMerchant)
}
