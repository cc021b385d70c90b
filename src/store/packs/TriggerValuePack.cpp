#include "store/packs/ValuePackManager.h"

namespace
{
/// Lets a step of the story begin an offer.
class TriggerValuePack : public Component
{
public:
    Ref<Purchasing::ValuePackPresentation> pack;

    void Activate() { AppInterface::ValuePackManager->AddValuePack(*pack, true); }

    DESCRIBE(TriggerValuePack, (Component), (pack, Activate))
};
REGISTER_TYPE(TriggerValuePack)
}
