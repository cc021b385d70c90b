#pragma once

#include "engine/core/Color.h"
#include "kitchen/customers/daily/DailyOrderScript.h"

class Graphic;
class Label;
class StoredItemQuantityView;

/// The card of one daily order.
class DailyOrderRecipe : public Component
{
public:
    Ref<StoredItemQuantityView> itemQuantityView;
    Ref<SceneObject> rewardPanel, tradeButton, completePanel;
    Ref<Label> rewardGoldLabel, rewardExpLabel;
    // The button can always be pressed, but shows whether that is of any use.
    Ref<Graphic> tradeBtnBg;
    Ref<Label> tradeBtnText;
    Color defaultBtnBg, disabledBtnBg;
    std::string defaultTextMat, disabledTextMat;

    /// The pantry has given, and the player is paid.
    Event<DailyOrderRecipe&> OrderCompleted;

    void UpdateWithOrder(const DailyOrder& shown);
    int TotalGoldReward() const;
    int TotalExpReward() const;
    void TryCompleteOrder();

    DESCRIBE(DailyOrderRecipe, (Component),
             (itemQuantityView, rewardPanel, tradeButton, completePanel, rewardGoldLabel, rewardExpLabel, tradeBtnBg,
              tradeBtnText, defaultBtnBg, disabledBtnBg, defaultTextMat, disabledTextMat, TryCompleteOrder))

private:
    void OnCreated() override;
    /// Where it is while there isn't enough of it, or else what it is.
    void ExplainItem(BaseItemScript* item);
    void ShowButtonLook();
    void UpdateCompletedUI(bool isCompleted) const;
    void HandIn();

    DailyOrder order;
    Ref<BaseItemScript> _requiredItem;
};
