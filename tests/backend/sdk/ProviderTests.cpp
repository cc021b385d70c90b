#include "backend/sdk/CredentialsTest.h"
#include "backend/sdk/RawClient.h"
#include "backend/sdk/auth/Morvo4Signer.h"
#include "backend/sdk/credentials/CoreMorvoKeyService.h"
#include "backend/sdk/credentials/profiles/CredentialProfileStoreChain.h"
#include "backend/sdk/credentials/providers/MorvoCredentialsFactory.h"
#include "backend/sdk/credentials/providers/ProcessMorvoCredentials.h"
#include "backend/sdk/credentials/providers/StoredProfileMorvoCredentials.h"
#include "backend/sdk/credentials/roles/AssumeRoleMorvoCredentials.h"
#include "backend/sdk/credentials/roles/AssumeRoleWithWebIdentityCredentials.h"
#include "backend/sdk/credentials/roles/FederatedMorvoCredentials.h"
#include "backend/sdk/credentials/stores/ProfileManager.h"
#include "backend/sdk/runtime/ServiceClientHelpers.h"

#include <pwd.h>

namespace Morvo
{
using namespace std::chrono_literals;
using testing::AllOf;
using testing::ElementsAre;
using testing::HasSubstr;
using testing::Not;

namespace
{
/// The two optional modules. What it is asked goes to the server as text; the answer is the new access key.
struct VaultClient : RawClient,
                     ICoreMorvoTokenService,
                     ICoreMorvoTokenService_WebIdentity,
                     ICoreMorvoTokenService_SAML,
                     ICoreMorvoKeyService
{
    using RawClient::RawClient;

    std::string Ask(const std::string& question) const
    {
        return Send([&](DefaultRequest& request) { request.content = question; })->ReadToEnd();
    }
    AssumeRoleImmutableCredentials
    CredentialsFromAssumeRoleAuthentication(const std::string& role, const std::string& session,
                                            const AssumeRoleMorvoCredentialsOptions& options) override
    {
        return {{Ask(Join({role, session, options.externalId, options.MfaTokenCode().value_or("")})), "s", "t"},
                UtcNow() + 1h};
    }
    AssumeRoleImmutableCredentials
    CredentialsFromAssumeRoleWithWebIdentityAuthentication(const std::string& token, const std::string& role,
                                                           const std::string& session,
                                                           const AssumeRoleWithWebIdentityCredentialsOptions&) override
    {
        return {{Ask(Join({token, role, session})), "s", "t"}, UtcNow() + 1h};
    }
    SAMLImmutableCredentials CredentialsFromSAMLAuthentication(const std::string& endpoint, const std::string& type,
                                                               const std::string& role, Duration duration,
                                                               const std::optional<NetworkCredential>& user) override
    {
        if (!user || user->password != "right")
            throw FederatedAuthenticationFailureException("No.");
        return {{Ask(Join({endpoint, type, role})), "s", "t"}, UtcNow() + duration, user->userName};
    }
    GenerateDataKeyResult GenerateDataKey(const std::string& id, const EncryptionContext&,
                                          const std::string& spec) override
    {
        return {Ask(id + spec), "wrapped"};
    }
    std::string Decrypt(const std::string& blob, const EncryptionContext& context) override
    {
        return Ask(blob + context.at("for"));
    }
};

class SdkRoles : public CredentialsTest
{
protected:
    ~SdkRoles() override
    {
        ServiceClientHelpers::Deregister(TokenService::assemblyName, TokenService::clientName);
        ServiceClientHelpers::Deregister(CoreMorvoKeyService::assemblyName, CoreMorvoKeyService::clientName);
    }

    SdkRoles()
    {
        MorvoConfigs::Change([](MorvoConfigs& configs) { configs.serverVersion = "game-1.prod"; });
    }

    void Install(const char* module = TokenService::assemblyName, const char* client = TokenService::clientName)
    {
        const auto makeClient = [this](std::shared_ptr<MorvoCredentials> credentials, ClientConfig config)
        {
            ++clientsMade;
            config.Validate();
            EXPECT_EQ(config.DetermineServiceURL(), config.GetUrl(*config.GetRegionEndpoint()));
            config.authenticationRegion = config.GetRegionEndpoint()->systemName;
            config.serviceURL = _server.Url();
            return std::make_shared<VaultClient>(
                config, ServiceSetup{.signer = std::make_shared<Morvo4Signer>(), .credentials = credentials});
        };
        ServiceClientHelpers::Register(module, client, {[] { return RawClient::ConfigFor(""); }, makeClient});
    }

    /// "key/20240305/region: question" for each request.
    std::vector<std::string> Asked()
    {
        std::scoped_lock guard(_askedLock);
        return _asked;
    }

    std::atomic<int> clientsMade = 0;

private:
    Reply Answer(ReceivedRequest request)
    {
        const std::string signature = request.headers["authorization"];
        const std::size_t start = signature.find('=') + 1;
        std::scoped_lock guard(_askedLock);
        _asked.push_back(signature.substr(start, signature.find("/pantry") - start) + ": " + request.body);
        return {.body = fmt::format("role{}", _asked.size())};
    }

    std::mutex _askedLock;
    std::vector<std::string> _asked;
    LoopbackServer _server{[this](const ReceivedRequest& request) { return Answer(request); }};
};
}

using SdkProviders = CredentialsTest;

TEST_F(SdkProviders, TheChainTakesTheFirstSourceAndKeepsIt)
{
    EXPECT_TRUE(std::dynamic_pointer_cast<AnonymousMorvoCredentials>(FallbackCredentialsFactory::GetCredentials(true)));
    variables["Morvo_ACCESS_KEY_ID"] = "key";
    EXPECT_THAT(FailureOf<MorvoServiceException>([] { FallbackCredentialsFactory::GetCredentials(); }),
                AllOf(testing::StartsWith("Unable to find credentials\n\nException 1 of 4:\n"),
                      HasSubstr("the 'default' profile"),
                      HasSubstr("Morvo_ACCESS_KEY_ID/Morvo_SECRET_ACCESS_KEY/Morvo_SESSION_TOKEN")));

    variables["Morvo_SECRET_KEY"] = "hunter2";
    EXPECT_EQ(KeysOf(*FallbackCredentialsFactory::GetCredentials()), "key hunter2");
    EXPECT_THAT(LogText(), AllOf(HasSubstr("legacy and non-standard"), Not(HasSubstr("hunter2"))));
    Put(".morvo/credentials", "[dev]\nmorvo_access_key_id=a\nmorvo_secret_access_key=b\nmorvo_session_token=c");
    variables["Morvo_PROFILE"] = "dev";
    variables["Morvo_SECRET_ACCESS_KEY"] = "newer";
    EXPECT_EQ(KeysOf(*FallbackCredentialsFactory::GetCredentials()), "key newer");
    FallbackCredentialsFactory::Reset();
    EXPECT_EQ(KeysOf(*FallbackCredentialsFactory::GetCredentials()), "a b c");

    FallbackCredentialsFactory::Reset();
    auto generators = FallbackCredentialsFactory::CredentialsGenerators();
    generators[0] = []() -> std::shared_ptr<MorvoCredentials> { throw ProcessMorvoCredentialException("broken"); };
    FallbackCredentialsFactory::SetCredentialsGenerators(generators);
    EXPECT_THROW(FallbackCredentialsFactory::GetCredentials(true), ProcessMorvoCredentialException);
}

TEST_F(SdkProviders, AStoredProfileComesFromTheFirstFileThatExists)
{
    const auto put = [&](const std::string& folder) {
        return Put(folder + "/credentials", "[default]\nmorvo_access_key_id=" + folder + "\nmorvo_secret_access_key=s");
    };
    const auto keys = [&]
    {
        StoredProfileMorvoCredentials credentials("", home / "given");
        return KeysOf(credentials);
    };
    EXPECT_THROW(keys(), ArgumentException);
    put(".morvo");
    EXPECT_EQ(keys(), ".morvo s");
    variables["Morvo_SHARED_CREDENTIALS_FILE"] = put("variable");
    EXPECT_EQ(keys(), "variable s");
    put("given");
    EXPECT_EQ(keys(), "given s");
    EXPECT_TRUE(StoredProfileMorvoCredentials::IsProfileKnown("default", ""));
    EXPECT_FALSE(StoredProfileMorvoCredentials::CanCreateFrom("default", Put("broken", "nonsense")));

    variables.erase("HOME");
    EXPECT_EQ(UserProfileFolder(), getpwuid(getuid()) ? getpwuid(getuid())->pw_dir : "");
}

TEST_F(SdkProviders, AProgramPrintsTheKeys)
{
    ProcessMorvoCredentials good(
        R"( head -c 1000000 /dev/zero >&2; printf '%1000000s' ''; printf '%s' '{"Version": 1, "AccessKeyId": "a\\b", "SecretAccessKey": "s", "Expiration": "2024-03-05T08:00:00Z"}' )");
    EXPECT_EQ(KeysOf(good), "a\\b s");
    Pass(54min);
    EXPECT_FALSE(good.ShouldUpdate());
    Pass(2min);
    EXPECT_TRUE(good.ShouldUpdate());

    const std::pair<std::string, std::string> cases[] = {
        {"echo locked >&2; exit 3", "Command returned non-zero exit value 3 with the error - locked"},
        {R"(echo '{"SecretAccessKey": "hunter2')", "malformed JSON document."},
        {"head -c 500000 /dev/zero | tr '\\0' '['", "malformed JSON document."},
        {R"(echo '{"Version": 1, "Expiration": 5, "AccessKeyId": "a", "SecretAccessKey": "hunter2"}')",
         "malformed JSON document."},
        {"echo {}", "Missing required parameter - Version in JSON Payload"},
        {R"(echo '{"Version": 2}')", "Unsupported credential version: 2"},
        {R"(echo '{"Version": 1}')", "Morvo credential process terminated with ArgumentNullException"},
    };
    for (const auto& row : cases)
        EXPECT_THAT(WholeFailureOf([&] { ProcessMorvoCredentials(row.first).GetCredentials(); }),
                    AllOf(testing::StartsWith("ProcessMorvoCredentialException"), HasSubstr(row.second),
                          Not(HasSubstr("hunter2"))));
}

TEST_F(SdkProviders, AProfileThatLeadsNowhereSaysWhy)
{
    std::string text = "[a]\nrole_arn=r\nsource_profile=b\n[b]\nrole_arn=r\nsource_profile=a\n[lost]\nrole_arn="
                       "r\nsource_profile=gone\n[half]\nrole_arn=r\n"
                       "[box]\nrole_arn=r\ncredential_source=ecscontainer\n[odd]\nrole_arn=r\ncredential_source=moon\n["
                       "code]\nrole_arn=r\nsource_profile=a\nmfa_serial=1\n";
    for (int link = 0; link < 100; ++link)
        text += fmt::format("[{}]\nrole_arn=r\nsource_profile={}\n", link, link + 1);
    const CredentialProfileStoreChain profiles(Put("credentials", text));
    const std::pair<std::string, std::string> cases[] = {
        {"a", "Error reading profile [a]: the source profile definition is cyclical."},
        {"lost", "Error reading source profile [gone] for profile [lost]. <- InvalidDataException: Source profile "
                 "[gone] was not found."},
        {"half", "Credential profile [half] is not valid."},
        {"box", "Container environment variable Morvo_CONTAINER_CREDENTIALS_RELATIVE_URI is not set."},
        {"odd", "Error reading credential source [moon] for profile [odd]."},
        {"code", "The profile [code] is an assume role profile that requires an MFA."},
        {"0", "too many source profiles"},
    };
    for (const auto& row : cases)
    {
        EXPECT_THAT(WholeFailureOf([&] { profiles.TryGetProfile(row.first)->GetMorvoCredentials(profiles, true); }),
                    HasSubstr(row.second));
        EXPECT_FALSE(profiles.TryGetMorvoCredentials(row.first));
    }
    EXPECT_EQ(
        FailureOf([&]
                  { MorvoCredentialsFactory::GetMorvoCredentials({.endpointName = "e", .roleArn = "r"}, profiles); }),
        "Federated credentials are not available on this platform.");
}

TEST_F(SdkRoles, EachRoleIsAskedForWithTheKeysOfTheOneBefore)
{
    const CredentialProfileStoreChain profiles(
        Put("credentials", "[me]\nmorvo_access_key_id=mine\nmorvo_secret_access_key=s\n"
                           "[cook]\nrole_arn=cook\nsource_profile=me\n[chef]\nrole_arn=chef\nsource_profile=cook\nrole_"
                           "session_name=evening\nexternal_id=x\nmfa_serial=1"));
    const auto chef = std::dynamic_pointer_cast<AssumeRoleMorvoCredentials>(profiles.TryGetMorvoCredentials("chef"));
    EXPECT_THAT(FailureOf([&] { chef->GetCredentials(); }),
                HasSubstr("Assembly MorvoSDK.SecurityToken could not be found or loaded."));
    ServiceClientHelpers::Register(
        TokenService::assemblyName, TokenService::clientName,
        {[] { return RawClient::ConfigFor(""); },
         [](auto, auto) { return std::make_shared<RawClient>(RawClient::ConfigFor("https://a.invalid")); }});
    EXPECT_THAT(WholeFailureOf([&] { chef->GetCredentials(); }),
                AllOf(HasSubstr("could not be found or loaded."), HasSubstr("is no ICoreMorvoTokenService")));
    Install();
    EXPECT_THAT(FailureOf([&] { chef->GetCredentials(); }), HasSubstr("MfaTokenCodeCallback is required"));
    chef->options.mfaTokenCodeCallback = [] { return "123456"; };
    EXPECT_EQ(KeysOf(*chef), "role2 s t");
    EXPECT_THAT(Asked(), ElementsAre(testing::StartsWith("mine/20240305/us-east-1: cook, morvo-sdk-session-6"),
                                     "role1/20240305/us-east-1: chef, evening, x, 123456"));

    Pass(56min);
    MorvoConfigs::Change([](MorvoConfigs& configs) { configs.morvoRegion = "eu-west-3"; });
    EXPECT_EQ(KeysOf(*chef), "role4 s t");
    EXPECT_THAT(Asked().back(), HasSubstr("role3/20240305/eu-west-3"));
}

TEST_F(SdkRoles, AWebIdentityIsReadFromItsFile)
{
    EXPECT_THROW(AssumeRoleWithWebIdentityCredentials("token", "r", ""), ArgumentException);
    EXPECT_THROW(AssumeRoleWithWebIdentityCredentials("/token", "r", "x"), ArgumentOutOfRangeException);
    EXPECT_EQ(AssumeRoleWithWebIdentityCredentials("/token", "r", "").roleSessionName.size(), 36u);

    Install();
    variables.insert({{"Morvo_WEB_IDENTITY_TOKEN_FILE", home / "token"},
                      {"Morvo_ROLE_ARN", "cook"},
                      {"Morvo_ROLE_SESSION_NAME", "a@b"}});
    const auto credentials = FallbackCredentialsFactory::GetCredentials();
    EXPECT_EQ(FailureOf([&] { credentials->GetCredentials(); }),
              "A token could not be loaded from the WebIdentityTokenFile.");
    EXPECT_THAT(Sleeps(), ElementsAre(100ms, 400ms, 1000ms));
    Put("token", "ticket\n");
    EXPECT_EQ(KeysOf(*credentials), "role1 s t");
    EXPECT_THAT(Asked(), ElementsAre(": ticket, cook, a@b"));
}

TEST_F(SdkRoles, AUserMayMistypeAndIsNotAskedAgainWhileTheSessionLasts)
{
    Install();
    ProtectSecrets();
    ProfileManager::RegisterSAMLEndpoint("office", "https://sign-in.example.test/x", SAMLAuthenticationType::Digest);
    ProfileManager::RegisterSAMLRoleProfile("work", "office", "cook", "marn");
    std::vector<bool> toldOfFailure;
    const auto signIn = [&](std::vector<std::string> passwords)
    {
        toldOfFailure.clear();
        const auto ask = [&](const CredentialRequestCallbackArgs& args) -> std::optional<NetworkCredential>
        {
            toldOfFailure.push_back(args.previousAuthenticationFailed);
            if (toldOfFailure.size() > passwords.size())
                return {};
            return NetworkCredential{args.userIdentity, passwords[toldOfFailure.size() - 1]};
        };
        const auto credentials = std::dynamic_pointer_cast<FederatedMorvoCredentials>(
            CredentialProfileStoreChain().TryGetMorvoCredentials("work"));
        credentials->ChangeOptions([&](auto& options) { options.credentialRequestCallback = ask; });
        return KeysOf(*credentials);
    };
    EXPECT_EQ(FailureOf([&] { signIn({"a", "b", "c", "right"}); }), "Unable to generate temporary credentials");
    EXPECT_EQ(signIn({"wrong", "right"}), "role1 s t");
    EXPECT_THAT(toldOfFailure, ElementsAre(false, true));
    EXPECT_THAT(Asked(), ElementsAre(": https://sign-in.example.test/x, Digest, cook"));
    EXPECT_THAT(Contents("AppData/Local/MorvoToolkit/RoleSessions.json"),
                AllOf(HasSubstr("work"), Not(HasSubstr("role1"))));
    EXPECT_THAT(*PersistenceManager::Instance()->GetSettings("RoleSessions")["work"].Get("RoleSession"),
                HasSubstr("2024-03-05 08:00:00Z"));

    EXPECT_EQ(signIn({}), "role1 s t");
    Pass(56min);
    EXPECT_THROW(signIn({}), FederatedAuthenticationCancelledException);
    Pass(5min);
    EXPECT_FALSE(SAMLRoleSessionManager().TryGetRoleSession("work"));
}

TEST_F(SdkRoles, TheKeyServiceBorrowsFromAClientAndIsMadeOnce)
{
    const RawClient existing(RawClient::ConfigFor("https://pantry.eu-north-1.example.test"),
                             {.credentials = std::make_shared<BasicMorvoCredentials>("mine", "s")});
    CoreMorvoKeyService keys(existing, "sealed jars");
    EXPECT_THAT(FailureOf<InvalidOperationException>([&] { keys.GenerateDataKey("jar", {}, "256"); }),
                testing::EndsWith("MorvoSDK.KeyManagementService.  The assembly and class must be available at runtime "
                                  "in order to use sealed jars."));
    Install(CoreMorvoKeyService::assemblyName, CoreMorvoKeyService::clientName);
    auto made = keys.GenerateDataKeyAsync("jar", {}, "256");
    auto unwrapped = keys.DecryptAsync("wrapped", {{"for", " jam"}});
    EXPECT_THAT((std::set{made.get().keyPlaintext, unwrapped.get()}), ElementsAre("role1", "role2"));
    EXPECT_EQ(clientsMade, 1);
    EXPECT_THAT(Asked(), testing::UnorderedElementsAre("mine/20240305/eu-north-1: jar256",
                                                       "mine/20240305/eu-north-1: wrapped jam"));
}
}
