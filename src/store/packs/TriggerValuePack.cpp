#include "store/StoreWindows.h"
#include "store/packs/ValuePackManager.h"

namespace
{
/// Begins an offer for which the player asks. So its window needn't wait for its turn, and while the offer lasts, it is
/// shown again.
class TriggerValuePack : public Component
{
public:
    Ref<Purchasing::ValuePackPresentation> pack;

    void Activate()
    {
        ValuePackManager& offers = *AppInterface::ValuePackManager;
        offers.AddValuePack(*pack, false);
        if (const DateTime begun = offers.GetValuePackOfferStart(*pack); begun != DateTime())
            ShowValuePackWindow(*pack, begun);
    }

    DESCRIBE(TriggerValuePack, (Component), (pack, Activate))
};
REGISTER_TYPE(TriggerValuePack)
}
