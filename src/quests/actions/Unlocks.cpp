// The features that the story opens.

#include "progression/competition/CreativeCookingManager.h"
#include "progression/events/TimedEventManager.h"
#include "store/market/MarketManager.h"

namespace
{
// Nothing happens when the object starts: the market is unlocked only by a call to Activate, and
// the object stays afterwards.
class UnlockMarket : public Component
{
public:
    void Activate() { AppInterface::MarketManager->Unlock(); }

    DESCRIBE(UnlockMarket, (Component), (Activate))
};
REGISTER_TYPE(UnlockMarket)

class UnlockTimedEvents : public Component
{
public:
    void Activate() { AppInterface::TimedEventManager->Unlock(); }

    DESCRIBE(UnlockTimedEvents, (Component), (Activate))
};
REGISTER_TYPE(UnlockTimedEvents)

class UnlockCreativeCooking : public Component
{
public:
    // Sets the state outright instead of toggling it, so a repeated call asks for the same thing.
    void Activate() { AppInterface::CreativeCookingManager->SetIsUnlocked(true); }

    DESCRIBE(UnlockCreativeCooking, (Component), (Activate))
};
REGISTER_TYPE(UnlockCreativeCooking)
}
