// A kill right after a press leaves the player with what was paid for, and with it once.

#include "Purse.h"
#include "app/KeptTown.h"
#include "frame/Victim.h"
#include "frame/time/GameTime.h"
#include "progression/events/TimedEventManager.h"
#include "store/market/MarketManager.h"

#include <csignal>

using PaidOnce = KeptTown;

/// The process that is killed.
TEST_F(PaidOnce, DISABLED_PressesAndIsGone)
{
    folder = Victim::Folder();
    Open();
    game->Play(*Files::Read(folder / "presses"));
    std::filesystem::remove(folder / "presses");
    std::raise(SIGKILL);
}

TEST_F(PaidOnce, IsThereAfterAKill)
{
    Found();
    Managers::TimedEventManager& events = *AppInterface::TimedEventManager;
    AppInterface::MarketManager->Unlock();
    events.Unlock();
    game->Skip(events.CurrentEventEndTime() - GameTime::Now());
    while (events.CurrentEvent()->Name() != "MergeMania")
        game->Skip(events.CurrentEventEndTime() - GameTime::Now());
    events.AddPoints(100, nullptr, {}, TimedEvent::EventType::Debug);
    const int gold = Gold();
    const struct
    {
        const char *presses, *goods;
        std::function<bool()> isPaid;
    } cases[] = {
        {"tap Right/Market\nwait 1\ntap EnergyTab\nwait 1\ntap BuyBatteryPack", "Battery",
         [&] { return Gold() == gold - 130; }},
        {"tap Offers/Events\nwait 1\ntap Claim", "WoodenChest",
         [] { return AppInterface::TimedEventManager->IsRewardClaimed(3); }},
    };
    for (const auto& c : cases)
    {
        SCOPED_TRACE(c.goods);
        const int before = OnBoard(c.goods);
        EXPECT_FALSE(c.isPaid());
        game.reset();
        Files::Write(folder / "presses", c.presses);
        {
            const Victim victim("PaidOnce.DISABLED_*", folder);
            ASSERT_TRUE(victim.WaitUntil([&] { return !std::filesystem::exists(folder / "presses"); }));
        }
        Open();
        EXPECT_EQ(OnBoard(c.goods), before + 1);
        EXPECT_TRUE(c.isPaid());
    }
}
