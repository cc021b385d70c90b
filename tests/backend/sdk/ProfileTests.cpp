#include "backend/sdk/CredentialsTest.h"
#include "backend/sdk/credentials/profiles/CredentialProfileStoreChain.h"
#include "backend/sdk/credentials/profiles/FallbackEndpointDiscoveryEnabledFactory.h"
#include "backend/sdk/credentials/profiles/SharedCredentialsFile.h"
#include "backend/sdk/credentials/providers/StoredProfileMorvoCredentials.h"
#include "backend/sdk/credentials/regions/RegionFinder.h"
#include "backend/sdk/credentials/stores/ProfileManager.h"
#include "backend/sdk/credentials/stores/SAMLRoleSessionManager.h"
#include "backend/sdk/runtime/ClientConfig.h"
#include "backend/sdk/runtime/Failures.h"

#include <fcntl.h>
#include <sys/file.h>

namespace Morvo
{
using testing::AllOf;
using testing::ElementsAre;
using testing::HasSubstr;
using testing::Not;

using SdkProfiles = CredentialsTest;
using SdkRegions = CredentialsTest;
using SdkStores = CredentialsTest;

TEST_F(SdkProfiles, ATypeNeedsExactlyItsKeys)
{
    using enum CredentialProfileType;
    const std::pair<std::string, std::optional<CredentialProfileType>> cases[] = {
        {"morvo_access_key_id MORVO_Secret_Access_Key foo", Basic},
        {"morvo_access_key_id morvo_secret_access_key morvo_session_token", Session},
        {"morvo_access_key_id morvo_secret_access_key role_arn", {}},
        {"role_arn", {}},
        {"role_arn source_profile", AssumeRole},
        {"role_arn source_profile mfa_serial", AssumeRoleMFA},
        {"role_arn source_profile mfa_serial external_id role_session_name", AssumeRoleExternalMFASessionName},
        {"role_arn credential_source", AssumeRoleCredentialSource},
        {"role_arn credential_source source_profile", {}},
        {"role_arn web_identity_token_file role_session_name", AssumeRoleWithWebIdentitySessionName},
        {"credential_process", CredentialProcess},
    };
    for (const auto& [keys, type] : cases)
    {
        Put(".morvo/credentials", "[default]\n" + Join(Split(keys, ' '), " = x\n") + "=x");
        EXPECT_EQ(SharedCredentialsFile().TryGetProfile("default").value().ProfileType(), type) << keys;
    }
}

TEST_F(SdkProfiles, TwoFilesMakeOneProfile)
{
    Put(".morvo/credentials",
        "\xEF\xBB\xBF; mine\r\n[ profile \t dev ]\r\nRegion = eu-west-1\r\nfoo = a=b\r\n[twice]\ra=1\rA=2\r");
    Put(".morvo/config", "[profile dev]\nregion=us-west-2\nretry_mode=STANDARD\n[bare]\n[default]\nmax_attempts=3");
    const SharedCredentialsFile file;
    const CredentialProfile dev = file.TryGetProfile("dev").value();
    EXPECT_EQ(dev.region, &RegionEndpoint::EUWest1());
    EXPECT_EQ(dev.retryMode, RequestRetryMode::Standard);
    EXPECT_THAT(dev.properties, ElementsAre(testing::Pair("foo", "a=b")));
    EXPECT_FALSE(file.TryGetProfile("Dev"));
    EXPECT_THAT(file.ListProfileNames(), ElementsAre("default", "dev"));
    EXPECT_THAT(LogText(), HasSubstr("Skipping section twice because of duplicate property A.  (" +
                                     file.filePath.string() + ":line 7)"));
}

TEST_F(SdkProfiles, ABadValueHidesItsProfileAndABadLineFailsTheFile)
{
    for (const std::string line :
         {"max_attempts=0", "max_attempts=99999999999", "retry_mode=7", "toolkit_artifact_guid=x",
          "storage_use_arn_region=yes", "sts_regional_endpoints=far"})
    {
        EXPECT_FALSE(SharedCredentialsFile(Put("file", "[a]\n" + line)).TryGetProfile("a"));
        const auto pair = Split(line, '=');
        EXPECT_THAT(LogText(), HasSubstr("Invalid value " + pair[1] + " for " + pair[0] + " in profile a. "));
    }
    const auto failure = [&](const std::string& text)
    { return FailureOf<Failure>([&] { SharedCredentialsFile(Put("file", text)).TryGetProfile("a"); }); };
    EXPECT_EQ(failure("[a]\n\n[b\n"),
              "Line 3:<[b> in file " + (home / "file").string() + " does not contain a section, property or comment.");
    EXPECT_THAT(failure("[a]\nmorvo_secret_access_key hunter2"), AllOf(HasSubstr("Line 2"), Not(HasSubstr("hunter2"))));
    EXPECT_THAT(failure(std::string(5 << 20, '#')), HasSubstr("too large"));
}

TEST_F(SdkProfiles, WritingKeepsOtherLinesAndLetsNobodyElseRead)
{
    SharedCredentialsFile file(Put(
        "credentials", "# mine\r\n[a]\r\n; note\r\nmorvo_access_key_id = key\r\nold=1\r\n\r\n# of b\r\n[b]\r\nx=1"));
    permissions(file.filePath, std::filesystem::perms::all);
    Put("config", "[profile a]\nregion=us-west-2\n");
    CredentialProfile profile("a", {.accessKey = "key", .secretKey = "secret"});
    profile.retryMode = RequestRetryMode::Adaptive;
    file.RegisterProfile(profile);
    EXPECT_EQ(Contents("credentials"),
              "# mine\r\n[a]\r\n; note\r\nmorvo_access_key_id = "
              "key\r\nmorvo_secret_access_key=secret\r\nretry_mode=adaptive\r\n\r\n# of b\r\n[b]\r\nx=1\r\n");
    EXPECT_TRUE(IsPrivate("credentials"));
    EXPECT_EQ(file.TryGetProfile("a")->region, nullptr);

    EXPECT_THROW(file.CopyProfile("a", "b"), ArgumentException);
    file.CopyProfile("a", "b", true);
    file.RenameProfile("a", "c");
    EXPECT_THAT(file.ListProfileNames(), ElementsAre("b", "c"));
    EXPECT_EQ(file.TryGetProfile("b")->options, profile.options);
    file.UnregisterProfile("c");
    EXPECT_THAT(file.ListProfileNames(), ElementsAre("b"));

    profile.options.secretKey = "secret\ncredential_process=reboot";
    EXPECT_THROW(file.RegisterProfile(profile), ArgumentException);
    EXPECT_THROW(file.RegisterProfile({"saml", {.endpointName = "e", .roleArn = "r"}}), ArgumentException);
    EXPECT_THAT(file.ListProfileNames(), ElementsAre("b"));
}

TEST_F(SdkProfiles, AClientReadsProfilesOnlyWhenAskedToAndSurvivesABrokenOne)
{
    const auto retries = []
    {
        FallbackSettings::Reset();
        return ClientConfig("pantry", "1", "1").MaxErrorRetry();
    };
    const std::string file =
        Put(".morvo/credentials", "[default]\nretry_mode=standard\nmax_attempts=8\nendpoint_discovery_enabled=true");
    EXPECT_EQ(retries(), 4);
    MorvoConfigs::Change([&](MorvoConfigs& configs) { configs.morvoProfilesLocation = file; });
    EXPECT_EQ(retries(), 7);
    variables["Morvo_ENABLE_ENDPOINT_DISCOVERY"] = "perhaps";
    EXPECT_EQ(FallbackEndpointDiscoveryEnabledFactory::GetEnabled(), true);
    variables["Morvo_ENABLE_ENDPOINT_DISCOVERY"] = "False";
    EXPECT_EQ(FallbackEndpointDiscoveryEnabledFactory::GetEnabled(), false);
    Put(".morvo/credentials", "nonsense");
    EXPECT_EQ(retries(), 4);
}

TEST_F(SdkRegions, AnAddressNamesItsRegion)
{
    EXPECT_EQ(&RegionEndpoint::GetBySystemName("US-WEST-2"), &RegionEndpoint::USWest2());
    EXPECT_EQ(RegionEndpoint::USWest2().ToString(), "US West (Oregon) (us-west-2)");
    EXPECT_EQ(RegionEndpoint::EnumerableAllRegions().size(), 26u);
    const std::pair<std::string, std::string> cases[] = {
        {"https://pantry.EU-West-2.example.test/ap-east-1", "eu-west-2"},
        {"queue-sa-east-1.example.test", "sa-east-1"},
        {"eu-west-1.ap-south-1.example.test", "ap-south-1"},
        {"ids.us-gov.example.test", "us-gov-west-1"},
        {"jar.storage-accelerate.example.test", ""},
        {"xeu-mars-9y.example.test", "eu-mars-9"},
        {"example.test", "us-east-1"},
        {"us-" + std::string(200'000, 'a'), "us-east-1"},
    };
    for (const auto& [address, region] : cases)
        EXPECT_EQ(DetermineRegion(address), region);
}

TEST_F(SdkRegions, TheProcessKeepsTheFirstRegionThatItFinds)
{
    const auto anew = []
    {
        FallbackRegionFactory::Reset();
        return FallbackRegionFactory::GetRegionEndpoint();
    };
    EXPECT_EQ(anew(), nullptr);
    Put(".morvo/config", "[default]\nregion=ca-central-1");
    EXPECT_EQ(anew(), &RegionEndpoint::CACentral1());
    variables["Morvo_REGION"] = "eu-west-1";
    EXPECT_EQ(FallbackRegionFactory::GetRegionEndpoint(), &RegionEndpoint::CACentral1());
    EXPECT_EQ(anew(), &RegionEndpoint::EUWest1());
    MorvoConfigs::Change([](MorvoConfigs& configs) { configs.morvoRegion = "af-south-1"; });
    EXPECT_EQ(anew(), &RegionEndpoint::AFSouth1());

    ClientConfig config("pantry", "1", "1");
    config.SetRegionEndpoint(nullptr);
    EXPECT_EQ(config.DetermineServiceURL(), "https://pantry.af-south-1.invalid/");
    config.SetRegionEndpoint(&RegionEndpoint::GetBySystemName("evil.test/"));
    EXPECT_THROW(config.DetermineServiceURL(), MorvoClientException);
}

TEST_F(SdkRegions, AFileMayDefineTheEndpoints)
{
    const auto use = [](const std::string& file)
    { MorvoConfigs::Change([&](auto& configs) { configs.endpointDefinition = file; }); };
    use(Put("good.json", R"({"partitions": [{"name": "test", "dnsSuffix": "example.test", "regionPattern": "^lab-\\d+$",
        "regions": {"lab-1": "The lab"}, "services": {"ids": {"hostname": "ids.{dnsSuffix}", "authRegion": "lab-0"}}}]})"));
    const RegionEndpoint& lab = *RegionFinder::FindRegion("pantry.lab-1.example.test");
    EXPECT_EQ(lab.ToString() + lab.PartitionName(), "The lab (lab-1)test");
    EXPECT_EQ(lab.GetEndpointForService("pantry", true).hostname, "pantry.dualstack.lab-1.example.test");
    EXPECT_EQ(lab.GetEndpointForService("ids").hostname, "ids.example.test");
    EXPECT_EQ(lab.GetEndpointForService("ids").authRegion, "lab-0");
    use(Put("deep.json", std::string(100'000, '[')));
    EXPECT_THROW(lab.PartitionName(), MorvoClientException);
}

TEST_F(SdkStores, WithoutProtectionNoSecretIsStored)
{
    const std::string missing = "The encrypted store is not available.  This may be due";
    EXPECT_THAT(FailureOf<MorvoClientException>([] { ProfileManager::RegisterProfile("a", "key", "secret"); }),
                HasSubstr(missing));
    EXPECT_THAT(FailureOf<MorvoClientException>([] { SAMLEndpointManager(); }), HasSubstr(missing));
    EXPECT_THAT(FailureOf<MorvoClientException>([] { SAMLRoleSessionManager(); }), HasSubstr(missing));
    EXPECT_FALSE(CredentialProfileStoreChain().TryGetProfile("a"));
    EXPECT_TRUE(is_empty(home));

    const auto store = PersistenceManager::Instance();
    store->SetSetting("Colour", "green");
    EXPECT_THROW(store->SetSetting("SessionToken", "secret"), NotSupportedException);
    EXPECT_EQ(store->GetSetting("Colour"), "green");
    EXPECT_THAT(Contents("AppData/Local/MorvoToolkit/MiscSettings.json"),
                AllOf(HasSubstr("green"), Not(HasSubstr("secret"))));
}

TEST_F(SdkStores, ProtectedProfilesComeBeforeTheSharedFile)
{
    ProtectSecrets();
    Put(".morvo/credentials", "[cook]\nmorvo_access_key_id=shared\nmorvo_secret_access_key=file");
    const std::string key = MorvoCredentialsProfile::Persist("Cook", "old", "old");
    EXPECT_EQ(MorvoCredentialsProfile::Persist("COOK", "key", "hunter2"), key);
    const std::string file = "AppData/Local/MorvoToolkit/RegisteredAccounts.json";
    EXPECT_THAT(Contents(file), AllOf(HasSubstr("COOK"), Not(HasSubstr("hunter2"))));
    EXPECT_TRUE(IsPrivate(file) && IsPrivate("AppData/Local/MorvoToolkit"));
    EXPECT_EQ(KeysOf(*CredentialProfileStoreChain().TryGetMorvoCredentials("cook")), "key hunter2");
    EXPECT_EQ(KeysOf(*CredentialProfileStoreChain(home / ".morvo/credentials").TryGetMorvoCredentials("cook")),
              "shared file");
    const std::string shared = home / ".morvo/credentials";
    EXPECT_EQ(KeysOf(*StoredProfileMorvoCredentials("cook", "").WrappedCredentials()), "key hunter2");
    EXPECT_EQ(KeysOf(*StoredProfileMorvoCredentials("cook", shared).WrappedCredentials()), "shared file");
    EXPECT_FALSE(ProfileManager::TryGetMorvoCredentials("nobody"));
    EXPECT_THROW(ProfileManager::GetMorvoCredentials("nobody"), MorvoClientException);

    ProfileManager::CopyProfileSettings("cook", "baker");
    SdkProfileStore().RenameProfile("baker", "waiter");
    EXPECT_THAT(ProfileManager::ListProfileNames(), ElementsAre("COOK", "waiter"));
    SdkProfileStore().accounts.RegisterObject("waiter", ObjectSettings());
    EXPECT_EQ(FailureOf([] { ProfileManager::GetProfile("waiter"); }),
              "A profile named waiter was found but could not be loaded.");
    ProfileManager::UnregisterProfile("waiter");
    ProfileManager::UnregisterProfile("cook");
    EXPECT_EQ(Contents(file), "no file");

    ObjectSettings plain;
    plain.Set("Endpoint", "http://sign-in.example.test");
    NamedSettingsManager("SAMLEndpoints").RegisterObject("plain", plain);
    EXPECT_THAT(
        WholeFailureOf([] { ProfileManager::GetSAMLEndpoint("plain"); }),
        HasSubstr(
            "Error reading A SAML endpoint with name plain. <- ArgumentException: EndpointUri is not Https protocol."));
}

TEST_F(SdkStores, TheFolderIsSharedWithOtherPrograms)
{
    std::promise<std::string> told;
    PersistenceManager store(home);
    Put("Tools.json", R"({"knife": {"Size": 3}})");
    EXPECT_EQ(store.GetSettings("Tools")["knife"].GetValueOrDefault("Size", "none"), "none");

    store.Watch("Tools").settingsChanged.Add([&] { told.set_value(Contents("Tools.json")); });
    store.Change("Tools", [](SettingsCollection& tools) { tools["spoon"].Set("Size", "big"); });
    EXPECT_THAT(Contents("Tools.json"), HasSubstr(R"("Size": 3)"));
    Put("Tools.json", "[]");
    EXPECT_EQ(told.get_future().get(), "[]");
    EXPECT_THROW(store.GetSettings("Tools"), FormatException);

    const int other = open(home.c_str(), O_RDONLY);
    flock(other, LOCK_EX);
    EXPECT_THROW(store.GetSettings("Pots"), IOException);
    EXPECT_EQ(Sleeps(), std::vector(4, std::chrono::milliseconds(1000)));
    close(other);

    variables["HOME"] = home / "Tools.json";
    PersistenceManager::Instance()->SetSetting("Colour", "green");
    EXPECT_EQ(PersistenceManager::Instance()->GetSetting("Colour"), "green");
    EXPECT_THAT(LogText(), HasSubstr("Falling back to 'InMemoryPersistenceManager'."));
}
}
