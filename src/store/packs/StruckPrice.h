#pragma once

#include "engine/scene/Component.h"

#include <cstdint>

class Button;
class Label;

/// The price of a store product beside the higher one that it would have without its discount, and the button to buy
/// it. It waits for the store by itself.
class StruckPrice : public Component
{
public:
    Ref<Label> fakeCostText, realCostText;
    Ref<SceneObject> loadingSpinner;
    Ref<Button> buyButton;

    void Populate(const std::string& productId, float discountPercent);

    /// Cut to whole cents: "7.44" for 4.99 at 33%.
    static std::string PriceBeforeDiscount(std::int64_t millionths, float discountPercent);
    /// The amount written as the store writes the price: "$7.44" for "$4.99".
    static std::string WithSignOf(const std::string& price, const std::string& amount);

    DESCRIBE(StruckPrice, (Component), (fakeCostText, realCostText, loadingSpinner, buyButton))

private:
    void OnFrame() override;

    std::string _productId;
    float _discountPercent = 0;
    bool _isWaiting = false;
};
