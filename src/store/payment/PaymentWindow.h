#pragma once

#include "store/StoreCost.h"
#include "store/purchases/IAPWindow.h"

class Button;
class Image;
class IProgressSource;
class Label;
class Localize_Text;
class PriceButtonLook;

/// Asks whether the player will pay: a fixed price, or the gems that finish a timer. On yes it charges, reports the
/// spending and runs the caller's action. A store product is granted by the store's own way instead.
///
///     AppInterface::UIManager->CreateAndAddMenu(*paymentWindow)->PopulateFixedCost(...);
class PaymentWindow : public IAPWindow
{
public:
    using Action = std::function<void()>;

    Ref<Label> titleText, questionText;
    Ref<Button> yesButton, noButton;
    Ref<Label> buttonText;
    Ref<Localize_Text> localizedButtonText;
    Ref<PriceButtonLook> look;
    // Each of these may be missing.
    Ref<Button> watchAdButton;
    Ref<Label> costText, timerText;
    Ref<Image> iconImage, currencyImage;

    // Title and question are shown as they are. Where they or the icon are empty, those of the template stay.
    void PopulateFixedCost(const std::string& title, const std::string& question, const std::string& source,
                           const std::string& description, const Purchasing::StoreCost& cost, const Sprite& icon,
                           Action confirmAction);
    /// The window closes when the timer is over or gone, also when it has begun anew.
    void PopulateTimer(const std::string& title, const std::string& question, const std::string& source,
                       const std::string& description, IProgressSource& timer, const Sprite& icon,
                       Action confirmAction);

    /// The window closes, and takes no payment, as soon as this is false.
    void OfferWhile(std::function<bool()> isForSale) { _isForSale = std::move(isForSale); }

    void DidCompleteIAP(const StoreProduct& product) override;

    DESCRIBE(PaymentWindow, (IAPWindow),
             (titleText, questionText, yesButton, noButton, buttonText, localizedButtonText, look, watchAdButton,
              costText, timerText, iconImage, currencyImage))

private:
    void OnFrame() override;

    void Fill(const std::string& title, const std::string& question, const Sprite& icon);
    Purchasing::StoreCost Price() const;
    void ShowPrice();
    void Confirm();
    void WatchAd();

    std::string _source, _description;
    std::optional<Purchasing::StoreCost> _fixedCost;
    Ref<IProgressSource> _timer;
    Action _confirmAction;
    std::function<bool()> _isForSale; // none until it is filled
    bool _isPaid = false;
    bool _showsFree = false;
};
