/*
 * Holds the player's gold and gems in a persisted state, and turns a gain or a loss into an action
 * that sets the new total. Initialize reads the worth of a gem and builds the tariff for finishing
 * timers, and only then lets the base class set up the state. From then on DidUpdateState tells
 * the views which balance has changed. The money spent lives apart from this state, in the
 * Preferences.
 */
#include "progression/economy/CurrencyManager.h"

#include "engine/core/Hms.h"
#include "engine/core/Preferences.h"
#include "engine/core/Rounding.h"
#include "params/IParameterManager.h"
#include "params/ParameterDataUtil.h"
#include "params/records/CurrencyManagerParameters.h"

struct CurrencyState
{
    int goldAmount = 0;
    int gemsAmount = 0;

    DESCRIBE(CurrencyState, (), (goldAmount, gemsAmount))
};

REGISTER_TYPE(CurrencyState)
REGISTER_TYPE(CurrencyManager)

namespace
{
constexpr const char* totalCentsSpentSetting = "TotalCentsSpent";
}

void CurrencyManager::Initialize()
{
    const auto settings = AppInterface::ParameterManager->Settings<PryxParameters::CurrencyManagerParameters>();
    _gemsToGold = settings.GemsToGold();

    // Starts from an empty tariff, since Add only appends and a second Initialize would otherwise
    // stack its rates on the old ones.
    _expediteTariff = {};
    _expediteTariff.freeTime = FromHMS(settings.FreeExpediteTimeHMS());
    // A bucket without a cost, or a cost without a bucket, is left out.
    for (int i = 0; i < std::min(settings.ExpediteTimeCostBucketsLength(), settings.ExpediteTimeCostsLength()); ++i)
    {
        glm::ivec3 end;
        ParameterDataUtil::TryParseTimeHmsVector3Int(settings.ExpediteTimeCostBuckets(i), end);
        // Add takes the end of the bucket, not its width, so the buckets must come in rising
        // order.
        _expediteTariff.Add(FromHMS(end), settings.ExpediteTimeCosts(i));
    }

    QSPersistedManager::Initialize();
    // If the state is not there yet, the first update has to announce both balances, even those
    // that equal the defaults of 0.
    _hasToldBalance = HasState();
}

void CurrencyManager::DidUpdateState(const CurrencyState& old, const CurrencyState& now)
{
    const bool isFirst = !std::exchange(_hasToldBalance, true);
    if (isFirst || old.gemsAmount != now.gemsAmount)
        RaisePropertyChanged("gemsAmount");
    if (isFirst || old.goldAmount != now.goldAmount)
        RaisePropertyChanged("goldAmount");
}

int CurrencyManager::goldAmount() const
{
    return InternalState().goldAmount;
}

int CurrencyManager::gemsAmount() const
{
    return InternalState().gemsAmount;
}

void CurrencyManager::AddGold(std::int64_t amount)
{
    // The sum is made in 64 bits, so a large amount cannot overflow an int before ToWhole sees it.
    // An amount of 0 sends no action.
    if (const int total = ToWhole(double(goldAmount() + amount)); total != goldAmount())
        DoAction("SetGoldAction", {{"amount", total}});
}

void CurrencyManager::AddGems(std::int64_t amount)
{
    if (const int total = ToWhole(double(gemsAmount() + amount)); total != gemsAmount())
        DoAction("SetGemsAction", {{"amount", total}});
}

void CurrencyManager::RefundGems(int gems, float gemsPerDollarSpent)
{
    // Dividing as float keeps the odd cents: 250 cents at 10 gems per dollar give 25 gems on top
    // of `gems`.
    const float forMoney = float(totalCentsSpent()) / 100 * gemsPerDollarSpent;
    AddGems(std::int64_t(gems) + ToNearest(forMoney));
}

int CurrencyManager::totalCentsSpent() const
{
    return Preferences::GetInt(totalCentsSpentSetting);
}

void CurrencyManager::SetTotalCentsSpent(int cents)
{
    Preferences::Set(totalCentsSpentSetting, cents);
}
