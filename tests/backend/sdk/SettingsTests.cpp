/*
 * Checks how settings reach the SDK's parts: from the environment into a client's retries, from
 * one change into another, into the choice of shared connections and into the log. SdkTest
 * supplies the clock, the variables and the log they are checked against.
 */
#include "backend/sdk/SdkTest.h"
#include "backend/sdk/runtime/ClientConfig.h"
#include "backend/sdk/runtime/HttpClientCache.h"

namespace Morvo
{
using namespace std::chrono_literals;

TEST_F(SdkTest, RetriesFallBackOnTheEnvironment)
{
    // The variable counts attempts and the setting counts retries, so "Adaptive" with 5 gives 4.
    // Without a valid mode the attempts are ignored and 4 applies, as the rows with "9" and
    // "eager" show. "Standard" falls back on 2 when the attempts are missing or unreadable.
    const struct
    {
        const char *mode, *attempts;
        int retries;
    } cases[] = {{"", "", 4},      {"", "9", 4}, {"standard", "", 2}, {"Adaptive", "5", 4}, {"Standard", "many", 2},
                 {"eager", "2", 4}};
    for (const auto& [mode, attempts, retries] : cases)
    {
        variables = {{"Morvo_RETRY_MODE", mode}, {"Morvo_MAX_ATTEMPTS", attempts}};
        // Without this a row could still see the variables of the row before.
        FallbackSettings::Reset();
        EXPECT_EQ(ClientConfig("service", "1", "1").MaxErrorRetry(), retries) << mode << attempts;
    }
    EXPECT_THAT(LogText(), testing::HasSubstr("The environment variable Morvo_MAX_ATTEMPTS was set with value many, "
                                              "but it could not be parsed as a valid value."));
    EXPECT_EQ(FailureOf([] { ParseEnum<RequestRetryMode>("eager"); }),
              "Unable to parse value eager as enum of type Morvo::RequestRetryMode. Valid values are: Legacy, "
              "Standard, Adaptive");
}

TEST_F(SdkTest, AChangeWithinAChangeIsPartOfIt)
{
    MorvoConfigs::Change(
        [](MorvoConfigs& configs)
        {
            configs.userId = "u1";
            // The inner change sees the user id that the outer one has just set, and the outer
            // one's configs show the inner one's token at once.
            MorvoConfigs::Change([](MorvoConfigs& inner) { inner.authToken = inner.userId + "'s"; });
            EXPECT_EQ(MorvoConfigs::Current().userId + configs.authToken, "u1's");
        });
    EXPECT_EQ(MorvoConfigs::Current().authToken, "u1's");
}

TEST_F(SdkTest, AlikeConfigurationsShareTheirConnections)
{
    // The service's name doesn't matter for sharing, but the timeout does. With a proxy user even
    // one configuration gets a different client each time.
    ClientConfig one("one", "1", "1"), other("other", "1", "1");
    EXPECT_EQ(HttpClientCache::For(one), HttpClientCache::For(other));
    other.SetTimeout(1s);
    EXPECT_NE(HttpClientCache::For(one), HttpClientCache::For(other));
    one.proxy.username = "me";
    EXPECT_NE(HttpClientCache::For(one), HttpClientCache::For(one));
}

TEST_F(SdkTest, TheLogGoesWhereTheSettingsSayAtThatMoment)
{
    const Logger logger("Morvo::Kitchen");
    std::string heard;
    const auto subscriber = MorvoConfigs::PropertyChanged().Add([&](std::string_view name) { heard += name; });
    // The logger's name matches in any case, but the listener's own name doesn't, so removing
    // "OWN" leaves "own" in place and "still," is heard.
    MorvoConfigs::AddTraceListener("morvo::kitchen",
                                   {"own", [&](LoggerLevel, const std::string& line) { heard += line; }});
    logger.InfoFormat("{1} {0},", "a", "b");
    MorvoConfigs::RemoveTraceListener("Morvo::Kitchen", "OWN");
    logger.DebugFormat("still,");
    MorvoConfigs::RemoveTraceListener("Morvo::Kitchen", "own");
    // With its own listener gone, the logger falls back on the one for "Morvo". The earlier lines
    // never got there, which is why LogText holds this one alone.
    logger.InfoFormat("to the namespace");

    MorvoConfigs::Change([](MorvoConfigs& configs) { configs.loggingConfig.logTo = LoggingOptions::Console; });
    MorvoConfigs::PropertyChanged().Remove(subscriber);
    testing::internal::CaptureStdout();
    logger.Error(IOException("outer", std::make_exception_ptr(FormatException("inner"))), "burnt");
    Logger::EmptyLogger().InfoFormat("nothing");
    EXPECT_THAT(testing::internal::GetCapturedStdout(),
                testing::MatchesRegex("Kitchen [0-9]+[|]2024-03-05T07:00:00.000Z[|]ERROR[|]burnt --> IOException: "
                                      "outer <- FormatException: inner\n"));
    // The pieces arrive in order: "b a," with its arguments swapped by the format, then "still,",
    // then the name of the setting that changed.
    EXPECT_EQ(heard, "b a,still,LogTo");
    EXPECT_EQ(LogText(), "to the namespace\n");
}
}
