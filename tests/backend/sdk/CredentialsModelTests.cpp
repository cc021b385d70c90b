#include "backend/sdk/SdkTest.h"
#include "backend/sdk/credentials/RefreshingMorvoCredentials.h"
#include "backend/sdk/runtime/Failures.h"

namespace Morvo
{
using namespace std::chrono_literals;

namespace
{
struct CountedKeys : RefreshingMorvoCredentials
{
    std::optional<Duration> life = 1h;
    int fetches = 0;

    std::optional<CredentialsRefreshState> GenerateNewCredentials() override
    {
        ++fetches;
        std::this_thread::yield();
        if (!life)
            return {};
        return CredentialsRefreshState{{"key" + std::to_string(fetches), "secret"}, CorrectedUtcNow() + *life};
    }
};
}

TEST_F(SdkTest, KeysAreRenewedAMarginBeforeTheirEnd)
{
    CountedKeys keys;
    keys.SetPreemptExpiryTime(5min);
    std::vector<std::future<std::optional<ImmutableCredentials>>> callers;
    for (int i = 0; i < 8; ++i)
        callers.push_back(keys.GetCredentialsAsync());
    for (auto& caller : callers)
        EXPECT_EQ(caller.get()->AccessKey(), "key1");

    Pass(54min);
    EXPECT_FALSE(keys.ShouldUpdate());
    Pass(2min);
    keys.life = 3min;
    EXPECT_EQ(keys.GetCredentials()->AccessKey(), "key2");
    EXPECT_THAT(LogText(),
                testing::HasSubstr("Credentials expiry time = 03/05/2024 07:54:00, Preempt expiry time = 00:05:00."));
    EXPECT_EQ(keys.GetCredentials()->AccessKey(), "key3");
    EXPECT_THROW(keys.SetPreemptExpiryTime(-1s), ArgumentOutOfRangeException);
}

TEST_F(SdkTest, AFailedRefreshHandsOutNothingAndBlocksNobody)
{
    CountedKeys keys;
    keys.life = -1min;
    EXPECT_EQ(FailureOf<MorvoClientException>([&] { keys.GetCredentials(); }),
              "The retrieved credentials have already expired: Now = 03/05/2024 07:00:00, Credentials expiration = "
              "03/05/2024 06:59:00");
    keys.life.reset();
    EXPECT_EQ(FailureOf([&] { keys.GetCredentialsAsync().get(); }), "Unable to generate temporary credentials");
    keys.life = 1h;
    EXPECT_EQ(keys.GetCredentials()->AccessKey(), "key3");
    keys.ClearCredentials();
    EXPECT_EQ(keys.GetCredentials()->AccessKey(), "key4");
}

TEST_F(SdkTest, FixedKeysNameWhatIsMissing)
{
    EXPECT_FALSE(BasicMorvoCredentials("", "secret").GetCredentials());
    EXPECT_THAT(FailureOf([] { BasicMorvoCredentials("key", ""); }), testing::HasSubstr("morvoSecretAccessKey"));
    EXPECT_THAT(FailureOf([] { SessionMorvoCredentials("", "", ""); }), testing::HasSubstr("morvoAccessKeyId"));
    EXPECT_THAT(FailureOf([] { SessionMorvoCredentials("key", "secret", ""); }), testing::HasSubstr("token"));
    EXPECT_THROW(AnonymousMorvoCredentials().GetCredentialsAsync().get(), NotSupportedException);
}

TEST_F(SdkTest, TheSameKeysAreEqualAndHashAlike)
{
    const BasicMorvoCredentials keys("key", "secret"), same("key", "secret"), other("secret", "key");
    EXPECT_TRUE(keys == same);
    EXPECT_EQ(keys.GetHashCode(), same.GetHashCode());
    EXPECT_FALSE(keys == other);
    EXPECT_NE(keys.GetHashCode(), other.GetHashCode());
    const SessionMorvoCredentials today("key", "secret", "today"), tomorrow("key", "secret", "tomorrow");
    EXPECT_FALSE(today == tomorrow);
    EXPECT_NE(today.GetHashCode(), tomorrow.GetHashCode());
}
}
