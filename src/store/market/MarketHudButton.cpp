#include "store/market/MarketManager.h"
#include "ui/widgets/BadgableButton.h"
#include "ui/widgets/Show.h"

namespace
{
/// Shows the way to the market once it is open, with a badge while there are goods that the player hasn't seen. It
/// stands above its button, which it hides.
class MarketHudButton : public BadgableButton
{
public:
    Ref<SceneObject> button;

    DESCRIBE(MarketHudButton, (BadgableButton), (button))

protected:
    bool IsBadged() const override
    {
        return MarketManager::IsOpen() && AppInterface::MarketManager->NewItemsAvailable();
    }
    void OnFrame() override
    {
        Show(button, MarketManager::IsOpen());
        BadgableButton::OnFrame();
    }
};
REGISTER_TYPE(MarketHudButton)
}
