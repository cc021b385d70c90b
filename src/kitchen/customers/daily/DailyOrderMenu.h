/*
 * Declares the window that shows the order board's cards and progress, and keeps a link to the
 * board so that it can follow refreshes and pass on completed orders.
 */
#pragma once

#include "items/model/ItemTapMenu.h"

class DailyOrderRecipe;
class DailyOrderScript;
class Image;
class Label;
class ProgressPanelScript;

/// The window of the order board.
class DailyOrderMenu : public ItemTapMenu
{
public:
    Ref<DailyOrderRecipe> orderTemplate;
    Ref<SceneObject> orderPanel;
    Ref<Label> timeLeftLabel;
    Ref<Image> bonusRewardImage;
    Ref<ProgressPanelScript> progressPanel;

    void OpenWithItem(BaseItemScript& item) override;

    DESCRIBE(DailyOrderMenu, (ItemTapMenu), (orderTemplate, orderPanel, timeLeftLabel, bonusRewardImage, progressPanel))

private:
    void OnFrame() override;
    void UpdateUI();
    void DailyOrderRecipe_OrderCompleted(const DailyOrderRecipe& card, std::size_t order);
    void ShowProgress() const;

    Ref<DailyOrderScript> _board;
    // Minutes last written to the label; -1 makes the first frame write it.
    std::int64_t _shownMinutes = -1;
};
