/*
 * Checks conversions of text and time against fixed expectations. The two table tests run rows of
 * input through StringUtils, and a failure names the text or the seconds of its row. The other
 * tests compare bundle IDs and epochs directly. No state is shared between the tests.
 */
#include "frame/time/GameTime.h"
#include "frame/util/StringUtils.h"

#include <gtest/gtest.h>

TEST(StringUtils, DaysHoursAndMinutesInSeconds)
{
    // The fields weigh 86400, 3600 and 60 seconds and aren't held to a clock's range: "1:2:3" is
    // 86400 + 7200 + 180 = 93780, and "1:0:-5" is 86400 - 300 = 86100. Malformed or overflowing
    // text gives 0.
    struct
    {
        const char* text;
        std::int64_t seconds;
    } const cases[] = {{"0: 8:0", 28800}, {"+-1:0:0", 0}, {"1:2:3", 93780}, {"0:25:0", 90000},
                       {"1:0:-5", 86100}, {"1:2", 0},     {"a:0:0", 0},     {"", 0},
                       {"1:2:3:4", 0},    {"1:2:3x", 0},  {"::", 0},        {"9223372036854775807:0:0", 0}};
    for (const auto& [text, seconds] : cases)
        EXPECT_EQ(StringUtils::DHMToSeconds(text), seconds) << text;
}

TEST(StringUtils, LengthsOfTimeAsThePlayerReadsThem)
{
    // 2.2 seconds are rounded up to 3 in the first three forms but cut to 2 in the last. Of 3605
    // seconds the short forms drop the last 5.
    struct
    {
        double seconds;
        const char *brief, *withDays, *full, *withoutZeros;
    } const cases[] = {
        {0, "0s", "0s", "0s", ""},
        {2.2, "3s", "3s", "3s", "2s"},
        {303, "5m 3s", "5m 3s", "5m 3s", "5m 3s"},
        {3605, "1h 0m", "1h 0m", "1h 0m 5s", "1h 5s"},
        {172800, "172800s", "2d 0h", "2d 0h 0m 0s", ""},
        {90000, "1h 0m", "1d 1h", "1d 1h 0m 0s", "1h"},
    };
    for (const auto& [seconds, brief, withDays, full, withoutZeros] : cases)
    {
        SCOPED_TRACE(seconds);
        const TimeSpan span = TimeSpan::FromSeconds(seconds);
        EXPECT_EQ(StringUtils::ToHMSString(span), brief);
        EXPECT_EQ(StringUtils::ToDHMSString(span), withDays);
        EXPECT_EQ(StringUtils::ToDHMSStringFull(span), full);
        EXPECT_EQ(StringUtils::ToHMSStringConditional(span), withoutZeros);
    }
}

TEST(StringUtils, NamesInTheStores)
{
    EXPECT_EQ(StringUtils::ToIOSBundleID("com.tindlevark.gorm.gems"), "com.tindlevark.gormsl.gems");
    EXPECT_EQ(StringUtils::ToAndroidBundleID("com.tindlevark.gormsl.gems"), "com.tindlevark.gorm.gems");
}

TEST(GameTime, EpochsDropTheFractionTowards1970)
{
    const auto at = [](double seconds)
    { return GameTime::ToEpoch(DateTime::FromEpoch(0) + TimeSpan::FromSeconds(seconds)); };
    EXPECT_EQ(at(0.999), 0);
    EXPECT_EQ(at(-0.5), 0);
    // Rounding down would give -2 here.
    EXPECT_EQ(at(-1.5), -1);
    // A default DateTime is the start of year 1, 719162 days of 86400 seconds before 1970.
    EXPECT_EQ(GameTime::ToEpoch(DateTime()), -62135596800);
}
