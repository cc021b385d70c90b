#include "backend/sdk/CredentialsTest.h"
#include "backend/sdk/credentials/metadata/ContainerTaskCredentials.h"
#include "backend/sdk/credentials/metadata/DefaultInstanceProfileMorvoCredentials.h"
#include "backend/sdk/credentials/metadata/InstanceProfileMorvoCredentials.h"
#include "backend/sdk/runtime/Failures.h"
#include "backend/sdk/util/http/MorvoHttpClient.h"
#include "backend/sdk/util/http/MorvoPublicIpAddressRanges.h"
#include "backend/sdk/util/http/Uri.h"

#include <deque>
#include <semaphore>

namespace Morvo
{
using namespace std::chrono_literals;
using testing::AllOf;
using testing::ElementsAre;
using testing::HasSubstr;
using testing::IsEmpty;
using testing::Not;

namespace
{
/// A real variable for a while: the HTTP library doesn't ask the SDK for them.
class ProcessVariable
{
public:
    ProcessVariable(const char* name, const std::string& value) : _name(name), _before(ReadProcessEnvironment(name))
    {
        setenv(name, value.c_str(), true);
    }
    ~ProcessVariable() { _before ? setenv(_name, _before->c_str(), true) : unsetenv(_name); }

private:
    const char* _name;
    const std::optional<std::string> _before;
};

class SdkMetadata : public CredentialsTest
{
protected:
    using Metadata = ComputeInstanceMetadata;
    static inline const std::string root = "/latest/meta-data", tokenPath = "/latest/api/token",
                                    roles = root + "/iam/security-credentials";

    SdkMetadata()
    {
        variables.erase("Morvo_COMPUTE_METADATA_DISABLED");
        MorvoConfigs::Change(
            [&](MorvoConfigs& configs) {
                configs.computeMetadataEndpoint = configs.containerCredentialsEndpoint = configs.ipRangesEndpoint =
                    server.Url();
            });
        Serve(tokenPath, " pass\n");
    }

    /// First the refusals, and then always the body.
    void Serve(const std::string& path, std::string body, std::vector<int> refusals = {})
    {
        std::scoped_lock guard(_serverLock);
        auto& replies = _replies[path] = {};
        for (const int status : refusals)
            replies.push_back({status});
        replies.push_back({200, std::move(body), {{"X-Tag", "a\r\nX-Tag: b"}}});
    }

    std::string Keys(const std::string& name, Duration life) const
    {
        return fmt::format(
            R"({{"Code": "Success", "AccessKeyId": "{}", "SecretAccessKey": "s", "Token": "t", "Expiration": "{}"}})",
            name, FormatISO8601(now.load() + life));
    }

    /// Since the last call: "GET /path token body", without the metadata root.
    std::vector<std::string> Requests()
    {
        std::scoped_lock guard(_serverLock);
        return std::exchange(_requests, {});
    }

private:
    Reply Answer(ReceivedRequest request)
    {
        std::scoped_lock guard(_serverLock);
        _requests.emplace_back(Trim(fmt::format(
            "{} {} {}{}{}", request.method, request.path.substr(request.path.starts_with(root) ? root.size() : 0),
            request.headers["x-morvo-compute-metadata-token"],
            request.headers["x-morvo-compute-metadata-token-ttl-seconds"], request.body)));
        auto& replies = _replies[request.path];
        const Reply reply = replies.empty() ? Reply{404} : replies.front();
        if (replies.size() > 1)
            replies.pop_front();
        return reply;
    }

    std::mutex _serverLock;
    std::map<std::string, std::deque<Reply>> _replies;
    std::vector<std::string> _requests;

protected:
    LoopbackServer server{[this](const ReceivedRequest& request) { return Answer(request); }};
};
}

TEST_F(SdkMetadata, AValueIsReadWithATokenAndOnlyOnce)
{
    Serve(root + "/instance-id", "oven-7", {500, 500});
    EXPECT_EQ(Metadata::InstanceId(), "oven-7");
    EXPECT_EQ(Metadata::InstanceId(), "oven-7");
    const std::string read = "GET /instance-id pass";
    EXPECT_THAT(Requests(), ElementsAre("PUT /latest/api/token 21600", read, read, read));
    EXPECT_THAT(Sleeps(), ElementsAre(250ms, 500ms));

    variables["Morvo_COMPUTE_METADATA_DISABLED"] = "True";
    EXPECT_FALSE(Metadata::KernelId());
    EXPECT_EQ(FailureOf([] { InstanceProfileMorvoCredentials(); }), "Unable to retrieve credentials.");
    EXPECT_THAT(Requests(), IsEmpty());
}

TEST_F(SdkMetadata, ListsAndDocumentsAreTakenApart)
{
    Serve(root + "/block-device-mapping", " root\r\nswap\n");
    Serve(root + "/block-device-mapping/root", "sda");
    Serve(root + "/network/interfaces/macs/", "0a:1b/");
    Serve(root + "/network/interfaces/macs/0a:1b/local-ipv4s", "192.0.2.1\n192.0.2.2");
    Serve(root + "/iam/info", std::string(100'000, '['));
    Serve("/latest/dynamic/instance-identity/document", R"({"region": "me-south-1"})");
    EXPECT_EQ(Metadata::BlockDeviceMapping(), (std::map<std::string, Metadata::Text>{{"root", "sda"}, {"swap", {}}}));
    EXPECT_THAT(Metadata::NetworkInterfaces().value().at(0).GetItems("local-ipv4s").value(),
                ElementsAre("192.0.2.1", "192.0.2.2"));
    EXPECT_EQ(Metadata::RoleInstanceProfileInfo().value().code, "Failed");
    EXPECT_EQ(FallbackRegionFactory::GetRegionEndpoint(false), nullptr);
    EXPECT_EQ(FallbackRegionFactory::GetRegionEndpoint(), &RegionEndpoint::MESouth1());
}

TEST_F(SdkMetadata, WithoutTokensItGoesOnUntilOneIsDemanded)
{
    Serve(tokenPath, "pass", {405});
    Serve("/latest/user-data", "hello");
    EXPECT_EQ(Metadata::UserData(), "hello");
    Serve(root + "/iam/info", "{}", {401});
    Serve(roles + "/cook", Keys("key", 1h));
    InstanceProfileMorvoCredentials cook("cook");
    EXPECT_EQ(FailureOf([&] { cook.GetCredentials(); }), "Unable to reach credentials server");
    EXPECT_THAT(Requests(), ElementsAre("PUT /latest/api/token 21600", "GET /latest/user-data", "GET /iam/info"));
    EXPECT_EQ(KeysOf(cook), "key s t");
    EXPECT_EQ(Requests().back(), "GET /iam/security-credentials/cook pass");

    Serve("/latest/user-data", "", {401});
    EXPECT_THROW(Metadata::UserData(), HttpRequestException);
    Serve(tokenPath, "", {400, 400, 400});
    EXPECT_THROW(Metadata::FetchApiToken(), HttpRequestException);
}

TEST_F(SdkMetadata, WhatCouldNotBeReachedIsAskedForAgain)
{
    Serve(root + "/hostname", "oven");
    server.Stop();
    EXPECT_FALSE(Metadata::Hostname());
    EXPECT_THAT(Sleeps(), ElementsAre(250ms, 500ms, 250ms, 500ms));
    server.Start();
    EXPECT_EQ(Metadata::Hostname(), "oven");
    EXPECT_THAT(Requests(), ElementsAre("GET /hostname"));
}

TEST_F(SdkMetadata, ARolesKeysAreRenewedHourlyAndOutlastAFailingService)
{
    Serve(roles + "/", " cook <br/> <br/>chef");
    Serve(root + "/iam/info", R"({"Code": "Success"})");
    Serve(roles + "/cook", Keys("first", 10h), {500});
    EXPECT_THAT(InstanceProfileMorvoCredentials::GetAvailableRoles(), ElementsAre("cook", "chef"));
    InstanceProfileMorvoCredentials cook;
    EXPECT_EQ(KeysOf(cook), "first s t");
    Serve(roles + "/cook", Keys("second", 3h));
    Pass(59min);
    EXPECT_EQ(KeysOf(cook), "first s t");
    Pass(2min);
    EXPECT_EQ(KeysOf(cook), "second s t");

    Serve(root + "/iam/info", R"({"Message": "No role"})");
    Pass(110min);
    EXPECT_EQ(KeysOf(cook), "second s t");
    Pass(10min);
    EXPECT_THAT(FailureOf([&] { cook.GetCredentials(); }), HasSubstr("already expired"));
}

TEST_F(SdkMetadata, TheDefaultKeysAreRenewedInTheBackgroundUntilTheyAreDisposed)
{
    std::counting_semaphore<> rests(0), wakes(0);
    const auto rest = [&](std::chrono::milliseconds time, std::stop_token stop)
    {
        EXPECT_EQ(time, 2min);
        const std::stop_callback ends(stop, [&] { wakes.release(); });
        rests.release();
        wakes.acquire();
    };
    MorvoConfigs::Change([&](MorvoConfigs& configs) { configs.sleep = rest; });
    Serve(roles, "cook\nchef");
    Serve(roles + "/cook", Keys("first", 1h));
    const auto credentials = DefaultInstanceProfileMorvoCredentials::Instance();
    EXPECT_EQ(FallbackCredentialsFactory::GetCredentials(), credentials);
    rests.acquire();
    Requests();
    EXPECT_EQ(KeysOf(*credentials), "first s t");
    EXPECT_THAT(Requests(), IsEmpty());

    Serve(roles + "/cook", "cut o");
    wakes.release();
    rests.acquire();
    EXPECT_THAT(FailureOf([&] { credentials->GetCredentials(); }),
                HasSubstr(R"(Unable to get credentials for role "cook")"));
    Serve(roles + "/cook", Keys("second", 1h));
    EXPECT_EQ(KeysOf(*credentials), "second s t");
    Requests();
    credentials->Dispose();
    EXPECT_THAT(Requests(), IsEmpty());
    EXPECT_FALSE(rests.try_acquire());
}

TEST_F(SdkMetadata, DisposingEndsARenewalThatWaitsForTheService)
{
    std::promise<void> asked;
    const LoopbackServer slow(
        [&](auto&)
        {
            asked.set_value();
            return Reply{.delay = 1h};
        });
    MorvoConfigs::Change([&](MorvoConfigs& configs) { configs.computeMetadataEndpoint = slow.Url(); });
    const auto credentials = DefaultInstanceProfileMorvoCredentials::Instance();
    asked.get_future().wait();
    credentials->Dispose();
    EXPECT_THAT(LogText(), AllOf(HasSubstr("RenewCredentials task canceled"), Not(HasSubstr("Unable to contact"))));
}

TEST_F(SdkMetadata, KeysPassNoProxyButOneThatWasGivenForThem)
{
    std::atomic<int> carried = 0;
    const LoopbackServer proxy(
        [&](auto&)
        {
            ++carried;
            return Reply{.body = Keys("proxied", 1h)};
        });
    const Uri address(proxy.Url());
    const ProxyConfig named{address.host, *address.port, "", "", {}};
    MorvoConfigs::Change([&](MorvoConfigs& configs) { configs.proxyConfig = named; });
    const ProcessVariable systemProxy("http_proxy", proxy.Url()), exceptions("no_proxy", "nobody.invalid");

    variables[ContainerTaskCredentials::pathVariable] = "/keys";
    Serve("/keys", Keys("box", 1h));
    Serve(root + "/iam/info", "{}");
    Serve(roles + "/cook", Keys("cook", 1h));
    ContainerTaskCredentials box, boxBehindProxy(named);
    InstanceProfileMorvoCredentials cook("cook");
    EXPECT_EQ(KeysOf(box), "box s t");
    EXPECT_EQ(KeysOf(cook), "cook s t");
    MorvoHttpClient(named, false).GetStreamAsync(server.Url() + "/keys").get();
    EXPECT_EQ(carried, 0);

    EXPECT_EQ(KeysOf(boxBehindProxy), "proxied s t");
    MorvoHttpClient().GetStreamAsync(server.Url() + "/keys").get();
    EXPECT_EQ(carried, 2);
}

TEST_F(SdkMetadata, AContainerAsksFiveTimesAndOnlyItsHost)
{
    variables[ContainerTaskCredentials::pathVariable] = "/keys";
    Serve("/keys", Keys("key", 1h), {500, 500, 404, 503});
    EXPECT_EQ(KeysOf(*FallbackCredentialsFactory::GetCredentials()), "key s t");
    ASSERT_EQ(Sleeps().size(), 4u);
    EXPECT_THAT(Sleeps()[0], AllOf(testing::Ge(200ms), testing::Le(250ms)));
    Requests();

    Serve("/keys", "");
    EXPECT_THAT(FailureOf<MorvoServiceException>([] { ContainerTaskCredentials().GetCredentials(); }),
                HasSubstr("Unable to retrieve credentials. Message = "));
    EXPECT_EQ(Requests().size(), 5u);
    variables[ContainerTaskCredentials::pathVariable] = "@127.0.0.1:1/keys";
    EXPECT_THROW(ContainerTaskCredentials().GetCredentials(), MorvoClientException);
}

TEST_F(SdkMetadata, AddressRangesAreLoadedAndFiltered)
{
    using Ranges = MorvoPublicIpAddressRanges;
    Serve("/ip-ranges.json", R"({"createDate": "2024-01-02-03-04-05", "prefixes": [
        {"ip_prefix": "192.0.2.0/24", "region": "eu-west-1", "service": "COMPUTE", "network_border_group": "a"},
        {"ip_prefix": "198.51.100.0/24", "region": "GLOBAL", "service": "EDGECACHE", "network_border_group": "b"}],
        "ipv6_prefixes": [{"ipv6_prefix": "2001:db8::/32", "region": "GLOBAL", "service": "compute", "network_border_group": "b"}]})",
          {500, 500, 500, 503});
    EXPECT_THAT(FailureOf<MorvoServiceException>([] { Ranges::Load(); }),
                testing::EndsWith(server.Url() + "/ip-ranges.json."));
    EXPECT_THAT(Sleeps(), ElementsAre(400ms, 1600ms));
    const Ranges ranges = Ranges::Load();
    EXPECT_EQ(FormatISO8601Basic(ranges.createDate), "20240102T030405Z");
    EXPECT_THAT(ranges.ServiceKeys(), ElementsAre("COMPUTE", "EDGECACHE"));
    EXPECT_EQ(ranges.AddressRangesByServiceKey(Ranges::computeServiceKey).at(1).ipPrefix, "2001:db8::/32");
    EXPECT_EQ(ranges.AddressRangesByRegion("global").size(), 2u);
    EXPECT_EQ(ranges.AddressRangesByNetworkBorderGroup("A").size(), 1u);

    const Ranges empty = Ranges::Parse(R"({"createDate": "today", "prefixes": [], "ipv6_prefixes": []})");
    EXPECT_EQ(empty.createDate, now.load());
    EXPECT_THROW(empty.AddressRangesByRegion("GLOBAL"), InvalidOperationException);
    for (const char* text : {R"({"prefixes": []})", R"({"prefixes": [], "ipv6_prefixes": 1})",
                             R"({"prefixes": [1], "ipv6_prefixes": []})", "{"})
        EXPECT_THROW(Ranges::Parse(text), InvalidDataException);
}

TEST_F(SdkMetadata, ThePlainClientPutsGetsAndProbes)
{
    Serve("/shelf/jar", "jam");
    MorvoHttpClient client;
    client.baseAddress = server.Url() + "/shelf/";
    EXPECT_EQ(client.PutRequestUriAsync("jar", {std::make_shared<MemoryStream>("plums")}, {}).get().status, 200);
    EXPECT_THAT(Requests(), ElementsAre("PUT /shelf/jar plums"));
    EXPECT_EQ(client.GetStreamAsync("jar").get()->ReadToEnd(), "jam");
    EXPECT_THROW(client.GetStreamAsync("tin").get(), HttpRequestException);
    EXPECT_THAT(client.GetResponseHeadersAsync("GET", "jar").get(),
                testing::Contains(testing::FieldsAre(testing::StrCaseEq("X-Tag"), ElementsAre("a", "b"), 200)));
    const LoopbackServer faltering([](const ReceivedRequest&) { return Reply{.cutAfter = 43, .fallsSilent = true}; });
    MorvoHttpClient impatient;
    impatient.timeout = 100ms;
    EXPECT_THROW(impatient.GetResponseHeadersAsync("GET", faltering.Url()).get(), HttpRequestException);
    client.maxResponseContentBufferSize = 2;
    EXPECT_THROW(client.GetResponseHeadersAsync("GET", "jar").get(), IOException);
}
}
