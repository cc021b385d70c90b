/*
 * Checks how the revenue, the time since the first session and the gems spent become a conversion
 * value, and when that value is due to be sent. The providers read these figures from a
 * persistence object, which is a plain struct in the unit tests and the game's own manager in the
 * last one. A test changes a figure, asks for the value or whether to send, and confirms the
 * sending, after which the provider has to stay quiet until something changes.
 */
#include "Logged.h"
#include "app/KeptTown.h"
#include "progression/economy/CurrencyManager.h"
#include "progression/stats/PlayerStatsManager.h"
#include "reports/attribution/ConversionValueProviders.h"
#include "reports/attribution/GormSKAdNetworkManager.h"

namespace
{
using Buckets = std::vector<RevenueBucket>;

constexpr RevenueLimit noLimit{.IsIgnored = true};
// With includes its limit and Without doesn't, so {With(0), Without(100)} takes 0 to 99 cents, and
// 100 belongs to the bucket that begins With(100).
constexpr RevenueLimit With(int cents)
{
    return {.Value = cents, .IsInclusive = true};
}
constexpr RevenueLimit Without(int cents)
{
    return {.Value = cents};
}

struct KeptValues : IRetentionRevenueConversionValueProviderPersistence
{
    // A sent value of -1 means that nothing has been sent yet.
    int cents = 0, sent = -1, minutesPlayed = 0;

    int TotalRevenueInCents() const override { return cents; }
    int LastConversionValueSent() const override { return sent; }
    void SetLastConversionValueSent(int value) override { sent = value; }
    DateTime LastConversionValueSentTime() const override { return {}; }
    DateTime FirstSessionStartTime() const override
    {
        // Worked out anew at each call, so a test moves the first session by changing
        // minutesPlayed. Negative minutes put it in the future.
        return DateTime::UtcNow() - TimeSpan::FromMinutes(minutesPlayed);
    }
};

using ConversionTown = KeptTown;
}

TEST(ConversionValues, FaultyBucketsAreRefused)
{
    // The messages are compared exactly, including the index of the bucket. The 65 buckets are all
    // default ones, so their number has to be checked before their limits. From With(0) to
    // Without(0) no amount fits, which counts as a min above the max.
    const std::pair<Buckets, const char*> cases[] = {
        {{}, "No revenue buckets specified"},
        {Buckets(65), "Configured to use 65 buckets which exceeds max of 64"},
        {{{With(1), noLimit}}, "First revenue bucket must have inclusive min of 0"},
        {{{With(0), With(9)}}, "Last revenue bucket must have an ignored max"},
        {{{With(0), Without(0)}, {With(0), noLimit}}, "Revenue bucket at index 0 is invalid: Min is greater than max"},
        {{{With(0), With(0)}, {noLimit, noLimit}},
         "Revenue bucket at index 1 is invalid: Both min and max are ignored"},
        {{{With(0), With(100)}, {With(100), noLimit}},
         "Invalid revenue buckets 0-1: Both first max and second min are inclusive"},
        {{{With(0), Without(100)}, {With(99), noLimit}},
         "Invalid revenue buckets 0-1: First max is greater than second min"}};
    KeptValues kept;
    for (const auto& [buckets, message] : cases)
    {
        RevenueConversionValueConfig config;
        config.RevenueBuckets = buckets;
        // The constructor does the checking, so it is called inside a lambda for the matcher to
        // catch the exception.
        EXPECT_THAT([&] { RevenueConversionValueProvider(kept, &config); },
                    testing::ThrowsMessage<std::invalid_argument>(testing::StrEq(message)));
    }
}

TEST(ConversionValues, EachRevenueIsLookedAtOnce)
{
    KeptValues kept;
    RevenueConversionValueConfig config;
    // Leaves a gap from 100 to 199 cents, which the checks of the configuration allow.
    config.RevenueBuckets = {{With(0), Without(100)}, {With(200), noLimit}};
    RevenueConversionValueProvider provider(kept, &config);
    EXPECT_TRUE(provider.ShouldSendConversionEvent());
    // Asking is enough to use up a revenue, even before the sending is confirmed.
    EXPECT_FALSE(provider.ShouldSendConversionEvent());
    provider.DidSendConversionEvent(0);

    const Logged errors;
    // Falls into the gap: there is no value to send, and the log says so. The next revenue has a
    // bucket again and is due.
    kept.cents = 150;
    EXPECT_FALSE(provider.ShouldSendConversionEvent());
    EXPECT_TRUE(errors.Has("Unable to match conversion bucket for revenue 150."));
    kept.cents = 200;
    EXPECT_TRUE(provider.ShouldSendConversionEvent());
}

TEST(ConversionValues, RetentionCountsWindowsOfHoursAndThenOfRevenue)
{
    // Without revenue, windows of two hours count from 0 and stop at 23: minute 121 gives 1, and
    // minute 6000 would give 50. With revenue it is 24 + 2 * window + bucket, with windows of
    // twelve hours and two buckets: minute 721 with 100 cents gives 24 + 2 * 1 + 1 = 27, and
    // minute 2879 gives 24 + 2 * 3 + 1 = 31.
    struct
    {
        int minutes, cents, value;
    } const cases[] = {{-90, 0, 0},  {119, 0, 0},    {121, 0, 1},     {6000, 0, 23}, {1, 50, 24},
                       {1, 100, 25}, {721, 100, 27}, {2879, 100, 31}, {2881, 100, 9}}; // too late: what was sent last
    RetentionRevenueConversionValueConfig config;
    config.RevenueBuckets = {{With(0), Without(100)}, {With(100), noLimit}};
    KeptValues kept;
    // Differs from the other expected values, so the last case can only get it from here.
    kept.sent = 9;
    const RetentionRevenueConversionValueProvider provider(kept, &config);
    for (const auto [minutes, cents, value] : cases)
    {
        kept.minutesPlayed = minutes, kept.cents = cents;
        EXPECT_EQ(provider.CurrentConversionValue(), value) << minutes << " minutes, " << cents << " cents";
    }
}

TEST_F(ConversionTown, OneIsKeptForThoseWhoSpendGems)
{
    Found();
    GormSKAdNetworkManager& kept = *AppInterface::GormSKAdNetworkManager;
    GormConversionValueProvider provider(kept, kept.conversionValueConfig);
    // The cents are set as totals, while gems are spent on top of those before, so after the
    // second case 20 gems are gone. The order matters, since the rows build on each other.
    struct
    {
        int cents, gems, value;
    } const cases[] = {{0, 5, 0}, {0, 15, 1}, {100, 0, 2}, {900, 0, 3}};
    EXPECT_EQ(kept.LastConversionValueSent(), -1);
    for (const auto [cents, gems, value] : cases)
    {
        AppInterface::CurrencyManager->SetTotalCentsSpent(cents);
        AppInterface::CurrencyManager->SpendGems(gems);
        EXPECT_EQ(provider.CurrentConversionValue(), value);
        // A new value stays due until its sending is confirmed. That also stores it, and the next
        // row starts from there.
        EXPECT_TRUE(provider.ShouldSendConversionEvent());
        provider.DidSendConversionEvent(value);
        EXPECT_FALSE(provider.ShouldSendConversionEvent());
    }
}
