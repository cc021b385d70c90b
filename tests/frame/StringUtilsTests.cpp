#include "frame/GameTime.h"
#include "frame/StringUtils.h"

#include <gtest/gtest.h>

TEST(StringUtils, DaysHoursAndMinutesInSeconds)
{
    struct
    {
        const char* text;
        std::int64_t seconds;
    } const cases[] = {
        {"1:2:3", 93780}, {"0:25:0", 90000}, {"1:0:-5", 86100}, {"1:2", 0}, {"a:0:0", 0},
        {"", 0},          {"1:2:3:4", 0},    {"1:2:3x", 0},     {"::", 0},  {"9223372036854775807:0:0", 0}};
    for (const auto& [text, seconds] : cases)
        EXPECT_EQ(StringUtils::DHMToSeconds(text), seconds) << text;
}

TEST(GameTime, EpochsDropTheFractionTowards1970)
{
    const auto at = [](double seconds)
    { return GameTime::ToEpoch(DateTime::FromEpoch(0) + TimeSpan::FromSeconds(seconds)); };
    EXPECT_EQ(at(0.999), 0);
    EXPECT_EQ(at(-0.5), 0);
    EXPECT_EQ(at(-1.5), -1);
    EXPECT_EQ(GameTime::ToEpoch(DateTime()), -62135596800);
}
