#include "backend/LoopbackServer.h"
#include "backend/sdk/SdkTest.h"
#include "backend/sdk/auth/Morvo4Signer.h"
#include "backend/sdk/runtime/ServiceClientHelpers.h"
#include "backend/sdk/runtime/handlers/RequestHandlers.h"
#include "backend/sdk/transform/JsonOperation.h"
#include "backend/sdk/util/http/HttpOneShot.h"

#include <brotli/encode.h>
#include <deque>
#include <dlfcn.h>
#include <netdb.h>
#include <netinet/in.h>
#include <sys/socket.h>
#include <unistd.h>

using namespace std::chrono_literals;

namespace
{
constexpr char silentName[] = "silent.invalid";
constexpr auto nameServersSilence = 6s;
}

/// The system's, but for one name, so that no real name server is needed to hear nothing.
extern "C" int getaddrinfo(const char* name, const char* service, const addrinfo* hints, addrinfo** found)
{
    static const auto usual = reinterpret_cast<decltype(&getaddrinfo)>(dlsym(RTLD_NEXT, "getaddrinfo"));
    if (!name || std::string_view(name) != silentName)
        return usual(name, service, hints, found);
    std::this_thread::sleep_for(nameServersSilence);
    return EAI_AGAIN;
}

namespace Morvo
{
using testing::ElementsAre;
using testing::HasSubstr;

namespace
{
struct Greeting : MorvoWebServiceResponse
{
    std::optional<std::string> text;
    std::shared_ptr<Stream> body;
};

struct GreetingReader : JsonResponseUnmarshaller
{
    bool streams = false;

    bool HasStreamingProperty() const override { return streams; }

    std::shared_ptr<MorvoWebServiceResponse> UnmarshallJson(JsonUnmarshallerContext& json) const override
    {
        auto greeting = std::make_shared<Greeting>();
        greeting->body = streams ? json.BodyStream() : nullptr;
        while (!streams && json.Read())
            if (json.TestExpression("text", 1))
                greeting->text = StringUnmarshaller::Unmarshall(json);
        return greeting;
    }
};

struct GreetRequest : MorvoWebServiceRequest
{
};

struct GreeterClient : MorvoServiceClient
{
    using MorvoServiceClient::Invoke;
    using MorvoServiceClient::InvokeAsync;
    using MorvoServiceClient::MorvoServiceClient;
};

// The client of the README.
void ReadGreeting(JsonUnmarshallerContext& json, Greeting& greeting)
{
    if (json.TestExpression("text", 1))
        greeting.text = StringUnmarshaller::Unmarshall(json);
}

struct ShortGreeter : MorvoServiceClient
{
    ShortGreeter() : MorvoServiceClient(ClientConfig("greeter", "2024-03-05", "1.0")) {}
    auto Greet() const { return Invoke<Greeting>({}, JsonOperation("Greeter", "/greet", "{}", ReadGreeting)); }
};

std::string InBrotli(const std::string& text)
{
    std::string packed(1 << 20, '\0');
    std::size_t size = packed.size();
    EXPECT_TRUE(BrotliEncoderCompress(1, BROTLI_DEFAULT_WINDOW, BROTLI_MODE_TEXT, text.size(),
                                      reinterpret_cast<const std::uint8_t*>(text.data()), &size,
                                      reinterpret_cast<std::uint8_t*>(packed.data())));
    return packed.substr(0, size);
}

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

class SdkPipeline : public SdkTest
{
protected:
    SdkPipeline()
    {
        config.serviceURL = server.Url();
        options.responseUnmarshaller = reader;
        options.requestMarshaller = [this](const MorvoWebServiceRequest& original)
        {
            DefaultRequest wire(original, "Morvo.Greeter");
            wire.resourcePath = "/greet";
            shape(wire);
            return wire;
        };
    }

    std::shared_ptr<Greeting> Greet(ServiceSetup setup = {})
    {
        return GreeterClient(config, std::move(setup)).Invoke<Greeting>(request, options);
    }

    /// When they are used up, the server greets.
    void Script(std::deque<Reply> replies)
    {
        std::scoped_lock guard(_wireLock);
        _replies = std::move(replies);
        _received.clear();
    }

    std::vector<ReceivedRequest> Received()
    {
        std::scoped_lock guard(_wireLock);
        return _received;
    }

    /// The value of one header in each request.
    std::vector<std::string> Sent(const std::string& header)
    {
        std::vector<std::string> values;
        for (ReceivedRequest& received : Received())
            values.push_back(received.headers[header]);
        return values;
    }

    ClientConfig config{"greeter", "2024-03-05", "1.0"};
    GreetRequest request;
    InvokeOptions options;
    const std::shared_ptr<GreetingReader> reader = std::make_shared<GreetingReader>();
    std::function<void(DefaultRequest&)> shape = [](DefaultRequest&) {};

private:
    Reply Serve(const ReceivedRequest& received)
    {
        std::scoped_lock guard(_wireLock);
        _received.push_back(received);
        if (_replies.empty())
            return {200, R"({"text":"hello","token":"s3cret"})", {{"x-mrvn-RequestId", "r1"}}};
        const Reply reply = _replies.front();
        _replies.pop_front();
        return reply;
    }

    std::mutex _wireLock;
    std::deque<Reply> _replies;
    std::vector<ReceivedRequest> _received;

protected:
    LoopbackServer server{[this](const ReceivedRequest& received) { return Serve(received); }};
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
    EXPECT_EQ(ShortGreeter().Greet()->text, "hello");
    auto [method, path, headers, body] = Received().at(0);
    EXPECT_EQ(Join({method, path, headers["content-type"], body}, " "), "POST /greet application/json {}");
    EXPECT_EQ(Join({headers["x-app"], headers["x-uid"], headers["x-token"]}), "fenwoble, u1, t1");
    EXPECT_FALSE(headers.contains("authorization"));

    request.userAgentAddition = "+tool";
    GreeterClient(config).InvokeAsync<Greeting>(request, options).get();
    EXPECT_THAT(Sent("user-agent"),
                ElementsAre(config.userAgent + " ClientSync", config.userAgent + " ClientAsync+tool"));
}

TEST_F(SdkPipeline, HandlersAndEventsSeeACallInOrder)
{
    struct AttemptHeader : PipelineHandler
    {
        void InvokeSync(ExecutionContext& context) override
        {
            context.request->headers.Set("X-Attempt", std::to_string(context.retries + 1));
            InvokeInner(context);
        }
    };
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

    auto underWay = client.InvokeAsync<Greeting>(request, options);
    client.Dispose();
    EXPECT_EQ(underWay.get()->text, "hello");
    EXPECT_THAT(FailureOf<ObjectDisposedException>([&] { client.Invoke<Greeting>(request, options); }),
                HasSubstr("GreeterClient"));
    EXPECT_THROW(std::ignore = client.InvokeAsync<Greeting>(request, options), ObjectDisposedException);
    EXPECT_EQ(
        FailureOf(
            [] { RuntimePipeline(Logger::EmptyLogger()).AddHandlerBefore<Signer>(std::make_unique<AttemptHeader>()); }),
        "Cannot find a handler of type Signer");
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

TEST_F(SdkPipeline, AStreamIsSentAgainOnlyWhenItCanGoBack)
{
    const std::string upload(250'000, 'u');
    const auto stream = GenerateMemoryStreamFromString("skip" + upload);
    stream->Seek(4);
    shape = [&](DefaultRequest& wire) { wire.SetContentStream(stream); };
    std::vector<std::int64_t> progress;
    request.streamUploadProgressCallback = [&](const auto&, const StreamTransferProgressArgs& args)
    { progress.push_back(args.totalBytes - args.transferredBytes); };
    Script({{503}});
    Greet();
    ASSERT_EQ(Received().size(), 2);
    EXPECT_TRUE(Received()[1].body == upload);
    EXPECT_THAT(progress, testing::AllOf(testing::SizeIs(testing::AllOf(testing::Ge(4), testing::Le(6))),
                                         testing::Contains(0).Times(2)));

    shape = [&](DefaultRequest& wire)
    { wire.SetContentStream(std::make_shared<WrapperStream>(GenerateMemoryStreamFromString(upload))); };
    Script({{503}});
    EXPECT_THROW(Greet(), MorvoServiceException);
    EXPECT_EQ(Received().size(), 1);
}

TEST_F(SdkPipeline, AStreamedAnswerOutlivesItsClientAndTellsWhenItBreaks)
{
    reader->streams = true;
    const std::string download(3'000'000, 'd');
    Script({{200, download}, {.body = download, .cutAfter = 1'000'000}, {404, R"({"code":"Gone"})"}});
    EXPECT_TRUE(Greet()->body->ReadToEnd() == download);
    const auto broken = Greet();
    EXPECT_THROW(broken->body->ReadToEnd(), HttpRequestException);
    EXPECT_THAT(FailureOf<MorvoServiceException>([&] { Greet(); }), HasSubstr("Error Code Gone"));
}

TEST_F(SdkPipeline, AnAnswerWithoutEndIsAFailure)
{
    config.maxErrorRetry = 0;
    const std::string huge(Stream::largestInMemory + 1, ' ');
    const std::string tooLong = "The stream is longer than 67108864 bytes";
    std::string oneHeaderAgainAndAgain = "again";
    for (int line = 0; line < 600; ++line)
        oneHeaderAgainAndAgain += "\r\nX-Echo: again";
    Script({{200, huge},
            {200, InBrotli(huge), {{"Content-Encoding", "br"}}},
            {200, "{}", {{"X-Echo", oneHeaderAgainAndAgain}}}});
    EXPECT_EQ(FailureOf<IOException>([&] { Greet(); }), tooLong);
    EXPECT_THAT([&] { Greet(); },
                testing::Throws<MorvoUnmarshallingException>(testing::ResultOf(&FailureText, HasSubstr(tooLong))));
    EXPECT_THROW(Greet(), HttpRequestException);
    EXPECT_EQ(Greet()->text, "hello");
}

TEST_F(SdkPipeline, OnlyBrotliIsDecoded)
{
    config.maxErrorRetry = 0;
    const std::string body = R"({"text":"packed","code":"Packed"})";
    Script({{200, InBrotli(body), {{"Content-Encoding", "BR"}}},
            {200, body, {{"Content-Encoding", "br, gzip"}}},
            {200, "", {{"Content-Encoding", "br"}}},
            {400, InBrotli(body), {{"Content-Encoding", "br"}}}});
    EXPECT_EQ(Greet()->text, "packed");
    EXPECT_EQ(Greet()->text, "packed");
    EXPECT_FALSE(Greet()->text);
    EXPECT_THAT(FailureOf<MorvoServiceException>([&] { Greet(); }), HasSubstr("Error Code Packed"));
    EXPECT_THAT(Sent("accept-encoding"), testing::Each("br"));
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

TEST_F(SdkPipeline, AProxyCarriesAllButWhatBypassesIt)
{
    const Uri proxy(server.Url());
    MorvoConfigs::Change([&](MorvoConfigs& configs)
                         { configs.proxyConfig = {proxy.host, *proxy.port, "me", "pw", {}, true}; });
    Greet();
    config.serviceURL = "http://greeter.invalid";
    shape = [](DefaultRequest& wire) { wire.hostPrefix = "eu."; };
    Greet();
    EXPECT_EQ(Received()[0].path, "/greet");
    EXPECT_EQ(Received()[1].path, "http://eu.greeter.invalid/greet");
    EXPECT_THAT(Sent("proxy-authorization"), ElementsAre("", "Basic bWU6cHc="));

    shape = [](DefaultRequest& wire) { wire.hostPrefix = "thief.invalid/"; };
    EXPECT_THROW(Greet(), MorvoClientException);
}

TEST_F(SdkPipeline, ManyCallsShareOneConnectionAndOutliveTheirClient)
{
    config.httpClientCacheSize = config.maxConnectionsPerServer = 1;
    config.retryMode = RequestRetryMode::Adaptive;
    config.maxErrorRetry = 5;
    Script(std::deque<Reply>(4, {.status = 503, .delay = 20ms}));
    const auto start = std::chrono::steady_clock::now();
    std::vector<std::future<std::shared_ptr<Greeting>>> calls;
    {
        const GreeterClient client(config);
        for (int call = 0; call < 16; ++call)
        {
            calls.push_back(client.InvokeAsync<Greeting>(request, options));
            MorvoConfigs::Change([&](MorvoConfigs& configs) { configs.labelConfig = std::to_string(call); });
        }
    }
    for (auto& call : calls)
        EXPECT_EQ(call.get()->text, "hello");
    EXPECT_EQ(Received().size(), 20);
    EXPECT_GE(std::chrono::steady_clock::now() - start, 80ms);
}

TEST_F(SdkPipeline, ASilentLineIsGivenUp)
{
    config.maxErrorRetry = 0;
    config.SetReadWriteTimeout(30ms);
    Script({{.delay = 10s}});
    EXPECT_THROW(Greet(), HttpRequestException);
}

TEST_F(SdkPipeline, ASilentNameServerIsNotWaitedFor)
{
    config.serviceURL = std::string("http://") + silentName;
    config.maxErrorRetry = 0;
    config.SetTimeout(50ms);
    const auto start = std::chrono::steady_clock::now();
    EXPECT_THROW(Greet(), HttpRequestException);
    EXPECT_LT(std::chrono::steady_clock::now() - start, nameServersSilence / 2);
}

TEST_F(SdkPipeline, ManyRedirectsHaveNoMoreTimeThanOneAnswer)
{
    config.maxErrorRetry = 0;
    config.SetTimeout(500ms);
    Script(std::deque<Reply>(10, {.status = 307, .headers = {{"Location", "/greet"}}, .delay = 200ms}));
    EXPECT_THROW(Greet(), HttpRequestException);
    EXPECT_LE(Received().size(), 3);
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

TEST_F(SdkPipeline, ASingleRequestFailsWithItsStatus)
{
    Script({{302, "", {{"Location", "/moved"}}}, {200, "text"}, {401}});
    EXPECT_EQ(OpenStream(server.Url())->ReadToEnd(), "text");
    EXPECT_THAT([&] { ExecuteHttpRequest(server.Url(), "PUT", "body"); },
                testing::Throws<HttpRequestException>(testing::Field(&HttpRequestException::statusCode, 401)));
    EXPECT_EQ(Received()[1].path, "/moved");
    EXPECT_EQ(Received()[2].method + Received()[2].body, "PUTbody");
}
}
