/*
 * Fills in a store product's real price and the higher struck one, worked out from the discount.
 * While the store isn't ready, a spinner stands in for both, and OnFrame repeats Populate with the
 * stored arguments as soon as it is.
 */
#include "store/packs/StruckPrice.h"

#include "engine/core/Rounding.h"
#include "engine/ui/Button.h"
#include "engine/ui/Label.h"
#include "store/purchases/GormIAPManager.h"
#include "ui/binding/StringExtensions.h"
#include "ui/widgets/Show.h"

REGISTER_TYPE(StruckPrice)

void StruckPrice::Populate(const std::string& productId, float discountPercent)
{
    _productId = productId;
    _discountPercent = discountPercent;
    _isWaiting = !GormIAPManager::IsReady();
    Show(loadingSpinner, _isWaiting);
    Show(fakeCostText, !_isWaiting);
    Show(realCostText, !_isWaiting);

    const StoreProduct* product = _isWaiting ? nullptr : AppInterface::GormIAPManager->GetProduct(productId);
    const std::string notFound = StringExtensions::GetLocalizedString("Price not found.");
    fakeCostText->SetText(product ? WithSignOf(product->localizedPriceString,
                                               PriceBeforeDiscount(product->localizedPrice, discountPercent))
                                  : notFound);
    realCostText->SetText(product ? product->PriceWithNote() : notFound);
    // Without a known product there is nothing to buy, so the button can't be pressed.
    buyButton->interactable = product;
}

void StruckPrice::OnFrame()
{
    if (_isWaiting && GormIAPManager::IsReady())
        Populate(_productId, _discountPercent);
}

std::string StruckPrice::PriceBeforeDiscount(std::int64_t millionths, float discountPercent)
{
    // The share still paid, in millionths: 33% off gives 670,000. Rounding takes out the small
    // error that a float such as 33.3 brings along.
    const auto paidMillionths = ToNearest<std::int64_t>((100 - double(discountPercent)) * 10'000);
    // At 100% or more there is no price to work back to, and the divisor below would be zero or
    // negative.
    if (paidMillionths <= 0)
        return {};
    // Multiplied first to keep the cents: 4,990,000 * 100 / 670,000 is 744 in whole numbers.
    const std::int64_t cents = millionths * 100 / paidMillionths;
    return fmt::format("{}", double(cents) / 100);
}

std::string StruckPrice::WithSignOf(const std::string& price, const std::string& amount)
{
    constexpr const char* digits = "0123456789";
    const std::size_t first = price.find_first_of(digits), last = price.find_last_of(digits);
    // A price without digits shows no place for the amount, which is then given bare.
    if (first == std::string::npos)
        return amount;
    std::string written = amount;
    // The last non-digit between the digits is taken for the decimal sign: "4,99 €" turns 7.44
    // into "7,44 €". A price such as "$5" has none, and the dot stays.
    if (const std::size_t point = price.find_last_not_of(digits, last); point != std::string::npos && point > first)
        std::ranges::replace(written, '.', price[point]);
    return price.substr(0, first) + written + price.substr(last + 1);
}
