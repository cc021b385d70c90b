#include "backend/sdk/PipelineTest.h"
#include "backend/sdk/ReadmeSamples.h"
#include "backend/sdk/auth/Morvo4Signer.h"
#include "backend/sdk/runtime/ServiceClientHelpers.h"
#include "backend/sdk/runtime/handlers/RequestHandlers.h"

#include <netinet/in.h>
#include <sys/socket.h>
#include <unistd.h>

using namespace std::chrono_literals;

namespace Morvo
{
using testing::ElementsAre;
using testing::HasSubstr;

namespace
{
/// Counts its signatures.
struct CountingSigner : AbstractMorvoSigner
{
    mutable int count = 0;

    void Sign(DefaultRequest& request, const ClientConfig&, RequestMetrics&, const std::string& key,
              const std::string&) const override
    {
        request.headers.Set("Authorization", key + std::to_string(++count));
    }
    ClientProtocol Protocol() const override { return ClientProtocol::RestProtocol; }
};
}

TEST_F(SdkPipeline, AClientOfTenLinesSendsTheThreeHeadersAndNoSignature)
{
    MorvoConfigs::Change(
        [&](MorvoConfigs& configs)
        {
            configs.serviceURL = server.Url();
            configs.userId = "u1";
            configs.authToken = "t1";
        });
    EXPECT_EQ(ReadmeSamples::Greeter().Greet()->text, "hello");
    auto [method, path, headers, body] = Received().at(0);
    EXPECT_EQ(Join({method, path, headers["content-type"], body}, " "), "POST /greet application/json {}");
    EXPECT_EQ(Join({headers["x-app"], headers["x-uid"], headers["x-token"]}), "fenwoble, u1, t1");
    EXPECT_FALSE(headers.contains("authorization"));

    request.userAgentAddition = "+tool";
    GreeterClient(config).GreetAsync(request, options).get();
    EXPECT_THAT(Sent("user-agent"),
                ElementsAre(config.userAgent + " ClientSync", config.userAgent + " ClientAsync+tool"));
}

TEST_F(SdkPipeline, HandlersAndEventsSeeACallInOrder)
{
    using ReadmeSamples::AttemptHeader;
    RuntimePipelineCustomizerRegistry::Register(
        "attempts", [](const auto&, RuntimePipeline& pipeline)
        { pipeline.AddHandlerBefore<Signer>(std::make_unique<AttemptHeader>()); });
    GreeterClient client(config);
    RuntimePipelineCustomizerRegistry::Deregister("attempts");

    std::vector<std::string> heard;
    client.BeforeMarshallingEvent().Add([&](const auto&, auto& args) { heard.push_back(args.request.RequestName()); });
    client.BeforeRequestEvent().Add([&](const auto&, auto& args) { heard.push_back(args.wire.headers.Get("X-Own")); });
    request.beforeRequestEvent.Add([&](const auto&, auto& args) { args.wire.headers.Set("X-Own", "first"); });
    client.AfterResponseEvent().Add([&](const auto&, auto& args)
                                    { heard.push_back(args.response->responseMetadata.requestId); });
    Script({{503}});
    const auto greeting = client.Invoke<Greeting>(request, options);
    EXPECT_EQ(greeting->text, "hello");
    EXPECT_EQ(greeting->contentLength, 33);
    EXPECT_THAT(heard, ElementsAre("GreetRequest", "first", "r1"));
    EXPECT_THAT(Sent("x-attempt"), ElementsAre("1", "2"));

    auto underWay = client.GreetAsync(request, options);
    client.Dispose();
    EXPECT_EQ(underWay.get()->text, "hello");
    EXPECT_THAT(FailureOf<ObjectDisposedException>([&] { client.Invoke<Greeting>(request, options); }),
                HasSubstr("GreeterClient"));
    EXPECT_THROW(std::ignore = client.GreetAsync(request, options), ObjectDisposedException);
    EXPECT_EQ(
        FailureOf(
            [] { RuntimePipeline(Logger::EmptyLogger()).AddHandlerBefore<Signer>(std::make_unique<AttemptHeader>()); }),
        "Cannot find a handler of type Signer");
}

TEST_F(SdkPipeline, AnAsynchronousCallNamesItsClientAndNeedsNoThreadOfItsOwn)
{
    const GreeterClient client(config);
    std::set<pid_t> threads;
    client.BeforeMarshallingEvent().Add(
        [&](const MorvoServiceClient& named, auto&)
        {
            EXPECT_TRUE(dynamic_cast<const GreeterClient*>(&named));
            threads.insert(gettid());
        });
    for (int call = 0; call < 30; ++call)
        client.GreetAsync(request, options).get();
    EXPECT_LT(threads.size(), 10u);
}

TEST_F(SdkPipeline, ARequestIsSignedOnceUnlessThereIsAReason)
{
    const auto signatures = [&](Reply refusal, std::shared_ptr<MorvoCredentials> keys)
    {
        Script({refusal});
        Greet({.signer = std::make_shared<CountingSigner>(), .credentials = keys});
        return Join(Sent("authorization"), " ");
    };
    const auto session = std::make_shared<SessionMorvoCredentials>("key", "secret", "temporary");
    EXPECT_EQ(signatures({503}, session), "key1 key1");
    EXPECT_EQ(Sent("x-mrv-security-token").back(), "temporary");
    EXPECT_EQ(signatures({400, R"json({"code":"RequestExpired","message":"Too old (20240305T080000Z - 15 min)"})json"},
                         session),
              "key1 key2");
    EXPECT_EQ(config.ClockOffset(), 1h - 400ms); // after the first retry's pause
    config.resignRetries = true;
    EXPECT_EQ(signatures({503}, session), "key1 key2");
    EXPECT_EQ(signatures({503}, std::make_shared<AnonymousMorvoCredentials>()), " ");
}

TEST_F(SdkPipeline, ParametersAreTheBodyOrTheQuery)
{
    const struct
    {
        const char* method;
        bool useQueryString;
        const char *path, *body, *contentType;
    } cases[] = {{"POST", false, "/greet", "to=a%20b", "application/x-www-form-urlencoded; charset=utf-8"},
                 {"PUT", true, "/greet?to=a%20b", "", "application/x-mrv-json-1.0"},
                 {"GET", true, "/greet?to=a%20b", "", ""},
                 {"DELETE", true, "/greet?to=a%20b", "", ""}};
    for (const auto& row : cases)
    {
        SCOPED_TRACE(row.method);
        shape = [&](DefaultRequest& wire)
        {
            wire.httpMethod = row.method;
            wire.useQueryString = row.useQueryString;
            wire.parameters.Add("to", "a b");
        };
        Greet();
        EXPECT_EQ(Received().back().method, row.method);
        EXPECT_EQ(Received().back().path, row.path);
        EXPECT_EQ(Received().back().body, row.body);
        EXPECT_EQ(Sent("content-type").back(), row.contentType);
    }
}

TEST_F(SdkPipeline, AnswersThatAreNoFailureWhenTheCallerSaysSo)
{
    shape = [](DefaultRequest& wire) { wire.suppress404Exceptions = true; };
    config.allowAutoRedirect = false;
    Script({{404, R"({"text":"nobody"})"}, {302, "", {{"Location", "/elsewhere"}}}});
    EXPECT_EQ(Greet()->text, "nobody");
    EXPECT_FALSE(Greet());
    EXPECT_EQ(Received().size(), 2);
}

TEST_F(SdkPipeline, TheLogTellsOfACallButNotItsSecrets)
{
    config.logMetrics = config.logResponse = true;
    config.authToken = "s3cret";
    Script({{500, R"({"code":"Oops","password":"s3cret"})"},
            {503, "<Error><Code>Busy</Code><SessionToken>s3cret</SessionToken>" + std::string(2000, ' ') + "</Error>"},
            {200, R"({"token":"s3cret","text":{}})"},
            {200, R"({"token":"s3cret)"}});
    Greet();
    for (const char* line :
         {R"(Received error response: [{"code":"Oops","password":"***"}])", "Attempting retry 4 of 4.", " </Error>]",
          "An exception of type HttpErrorResponseException was handled in ErrorHandler.",
          "Last Parsed Path: /text/, HTTP Status Code: 200 OK", "AttemptCount = 4", "MorvoErrorCode = Oops",
          R"(Received response (truncated to 1024 bytes): [{"text":"hello","token":"***"}])"})
        EXPECT_THAT(LogText(), HasSubstr(line));
    EXPECT_THAT(LogText(), testing::Not(HasSubstr("s3cret")));
}

TEST_F(SdkPipeline, AClientLogsUnderItsOwnNameOrNotAtAll)
{
    int heard = 0;
    const std::string name = FullTypeName(typeid(GreeterClient));
    MorvoConfigs::AddTraceListener(name, {"own", [&](LoggerLevel, const std::string&) { ++heard; }});
    config.logMetrics = true;
    for (const bool isSilent : {false, true})
    {
        config.disableLogging = isSilent;
        Greet({.clientType = &typeid(GreeterClient)});
        EXPECT_EQ(heard, 1);
    }
    MorvoConfigs::RemoveTraceListener(name, "own");
}

TEST_F(SdkPipeline, AnAdaptiveClientKeepsItsPaceAfterAComplaint)
{
    config.retryMode = RequestRetryMode::Adaptive;
    const GreeterClient client(config);
    const auto timeOfCalls = [&](int count)
    {
        const Instant start = now;
        while (count-- > 0)
            client.Invoke<Greeting>(request, options);
        return now.load() - start;
    };
    EXPECT_EQ(timeOfCalls(3), 0s);
    Script({{400, R"({"code":"Throttling"})"}});
    EXPECT_GE(timeOfCalls(1), 2s); // nothing was measured yet, so it falls to one request in two seconds
    const Duration atFirst = timeOfCalls(5);
    EXPECT_GT(atFirst, 0s);
    EXPECT_LT(timeOfCalls(5), atFirst);
}

TEST_F(SdkPipeline, ADiscoveredEndpointIsKeptUntilItExpiresOrProvesWrong)
{
    int discoveries = 0;
    options.endpointDiscoveryMarshaller = [](const auto&) { return EndpointDiscoveryData(); };
    options.endpointOperation = [&](const auto&) {
        return std::vector<DiscoveryEndpoint>{{fmt::format("{}/{}", server.Url(), ++discoveries), 1min}};
    };
    Greet();
    EXPECT_EQ(Received().back().path, "/greet");

    config.endpointDiscoveryEnabled = true;
    const GreeterClient client(config);
    const auto pathOfACall = [&]
    {
        client.Invoke<Greeting>(request, options);
        return Received().back().path;
    };
    EXPECT_EQ(pathOfACall(), "/1/greet");
    EXPECT_EQ(pathOfACall(), "/1/greet");
    Script({{421}});
    EXPECT_EQ(pathOfACall(), "/2/greet");
    Pass(2min);
    options.endpointOperation = [](const auto&) { return std::vector<DiscoveryEndpoint>(); };
    EXPECT_EQ(pathOfACall(), "/greet");

    // A host of its own, also for a request that was signed for the other one.
    std::vector<std::string> hosts;
    const LoopbackServer second(
        [&](const ReceivedRequest& received)
        {
            hosts.push_back(received.headers.at("host"));
            return Reply{};
        });
    options.endpointOperation = [&](const auto&) {
        return std::vector<DiscoveryEndpoint>{{Received().empty() ? server.Url() : second.Url(), 1min}};
    };
    Script({{421}});
    Greet({.signer = std::make_shared<Morvo4Signer>(),
           .credentials = std::make_shared<BasicMorvoCredentials>("key", "secret")});
    EXPECT_THAT(hosts, ElementsAre(Uri(second.Url()).Authority()));
}

TEST_F(SdkPipeline, TheCollectorHearsOfEachAttemptAndCall)
{
    const int collector = socket(AF_INET, SOCK_DGRAM, 0);
    sockaddr_in address{AF_INET, 0, {htonl(INADDR_LOOPBACK)}, {}};
    socklen_t size = sizeof address;
    ASSERT_EQ(bind(collector, reinterpret_cast<sockaddr*>(&address), size), 0);
    getsockname(collector, reinterpret_cast<sockaddr*>(&address), &size);
    MorvoConfigs::Change([&](MorvoConfigs& configs) { configs.csmConfig.csmPort = ntohs(address.sin_port); });

    Greet({.metadata = {"greeter"}});
    variables["Morvo_CSM_ENABLED"] = "true";
    Script({{503}});
    Greet({.metadata = {"greeter", {{"Greet", "Hail"}}}});
    std::vector<std::string> reports;
    char report[1000];
    for (ssize_t count; (count = recv(collector, report, sizeof report, MSG_DONTWAIT)) > 0;)
        reports.emplace_back(report, count);
    close(collector);
    EXPECT_THAT(reports,
                ElementsAre(HasSubstr(R"("status":503,"failure":"MorvoServiceException")"),
                            HasSubstr(R"("attempts":2,"status":200)"),
                            HasSubstr(R"("scope":"call","clientId":"","service":"greeter","operation":"Hail")")));
}

TEST_F(SdkPipeline, AnotherServicesClientIsFoundByName)
{
    config.proxy.host = "proxy.invalid";
    const GreeterClient existing(config);
    const auto borrow = [&]
    { return ServiceClientHelpers::CreateServiceFromAssembly<GreeterClient>("Module", "OtherClient", existing); };
    EXPECT_THROW(borrow(), MorvoClientException);

    MorvoConfigs::Change([](MorvoConfigs& configs) { configs.serverVersion = "v1"; });
    ServiceClientHelpers::Register(
        "Module", "OtherClient",
        {[] { return ClientConfig("other", "1", "1"); }, [](auto keys, const ClientConfig& own)
         { return std::make_shared<GreeterClient>(own, ServiceSetup{.credentials = keys}); }});
    const auto other = borrow();
    EXPECT_EQ(ServiceClientHelpers::CreateServiceConfig("Module", "OtherConfig").regionEndpointServiceName, "other");
    ServiceClientHelpers::Deregister("Module", "OtherClient");
    EXPECT_EQ(other->GetCredentials(), existing.GetCredentials());
    EXPECT_EQ(other->Config().proxy.host, "proxy.invalid");
}
}
