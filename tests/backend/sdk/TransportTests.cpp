/*
 * Puts the SDK's request path through the ways an HTTP exchange can go: retries, streamed bodies,
 * compression, proxies, redirects and time limits. Most tests queue replies with Script, call
 * Greet, then compare the outcome with what Received or Sent recorded. Replies are used up in
 * order, so a retry takes the next one, and a call made after the last one gets an ordinary
 * greeting. Settings such as config, request and shape must be in place before the call they are
 * meant for.
 */
#include "backend/sdk/PipelineTest.h"
#include "backend/sdk/runtime/HttpClient.h"
#include "backend/sdk/util/http/HttpOneShot.h"

#include <brotli/encode.h>
#include <dlfcn.h>
#include <fstream>
#include <netdb.h>

using namespace std::chrono_literals;

namespace
{
constexpr char silentName[] = "silent.invalid";
constexpr auto nameServersSilence = 6s;
}

/// The system's, but for one name, so that no real name server is needed to hear nothing.
extern "C" int getaddrinfo(const char* name, const char* service, const addrinfo* hints, addrinfo** found)
{
    // RTLD_NEXT finds the definition that follows this one in the search order; an ordinary lookup
    // could come back here and recurse. The static keeps the result for later calls.
    static const auto usual = reinterpret_cast<decltype(&getaddrinfo)>(dlsym(RTLD_NEXT, "getaddrinfo"));
    // A null name is legal for getaddrinfo and has to be tested first, since a string_view must
    // not be made from it.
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
std::string InBrotli(const std::string& text)
{
    // One MiB is ample even for the 64 MiB text below, because that repeats a single character.
    // The size goes in as the room available and comes out as the length written.
    std::string packed(1 << 20, '\0');
    std::size_t size = packed.size();
    EXPECT_TRUE(BrotliEncoderCompress(1, BROTLI_DEFAULT_WINDOW, BROTLI_MODE_TEXT, text.size(),
                                      reinterpret_cast<const std::uint8_t*>(text.data()), &size,
                                      reinterpret_cast<std::uint8_t*>(packed.data())));
    return packed.substr(0, size);
}
}

TEST_F(SdkPipeline, AStreamIsSentAgainOnlyWhenItCanGoBack)
{
    const std::string upload(250'000, 'u');
    const auto stream = GenerateMemoryStreamFromString("skip" + upload);
    // Starting at 4 tells a return to the starting position from a return to 0, which would send
    // "skip" as well.
    stream->Seek(4);
    shape = [&](DefaultRequest& wire) { wire.SetContentStream(stream); };
    std::vector<std::int64_t> progress;
    // Records the bytes still to send, so 0 marks a finished upload. Two attempts must give
    // exactly two zeros.
    request.streamUploadProgressCallback = [&](const auto&, const StreamTransferProgressArgs& args)
    { progress.push_back(args.totalBytes - args.transferredBytes); };
    Script({{503}});
    Greet();
    ASSERT_EQ(Received().size(), 2);
    EXPECT_TRUE(Received()[1].body == upload);
    EXPECT_THAT(progress, testing::AllOf(testing::SizeIs(testing::AllOf(testing::Ge(4), testing::Le(6))),
                                         testing::Contains(0).Times(2)));

    // The same upload behind a WrapperStream is not sent again: the 503 reaches the caller after
    // one request.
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
    // The second reply stops after 1,000,000 of 3,000,000 bytes. Greet has returned by then, so
    // the break shows up in ReadToEnd. The 404 is still read as an error although answers are
    // streamed.
    Script({{200, download}, {.body = download, .cutAfter = 1'000'000}, {404, R"({"code":"Gone"})"}});
    EXPECT_TRUE(Greet()->body->ReadToEnd() == download);
    const auto broken = Greet();
    EXPECT_THROW(broken->body->ReadToEnd(), HttpRequestException);
    EXPECT_THAT(FailureOf<MorvoServiceException>([&] { Greet(); }), HasSubstr("Error Code Gone"));
}

TEST_F(SdkPipeline, AnAnswerWithoutEndIsAFailure)
{
    config.maxErrorRetry = 0;
    // One byte over the limit named in the message, 64 MiB.
    const std::string huge(Stream::largestInMemory + 1, '?');
    const std::string tooLong = "The stream is longer than 67108864 bytes";
    // The value carries its own line breaks, so this one entry becomes 601 header lines.
    std::string oneHeaderAgainAndAgain = "again";
    for (int line = 0; line < 600; ++line)
        oneHeaderAgainAndAgain += "\r\nX-Echo: again";
    // The second reply is tiny on the wire and passes the limit only while it is unpacked, so the
    // unpacked bytes must be counted too.
    Script({{200, huge},
            {200, InBrotli(huge), {{"Content-Encoding", "br"}}},
            {200, "{}", {{"X-Echo", oneHeaderAgainAndAgain}}}});
    for (int answer = 0; answer < 2; ++answer)
        EXPECT_THAT([&] { Greet(); },
                    testing::Throws<MorvoUnmarshallingException>(testing::ResultOf(&FailureText, HasSubstr(tooLong))));
    EXPECT_THROW(Greet(), HttpRequestException);
    EXPECT_EQ(Greet()->text, "hello");
}

TEST_F(SdkPipeline, OnlyBrotliIsDecoded)
{
    config.maxErrorRetry = 0;
    const std::string body = R"({"text":"packed","code":"Packed"})";
    // The coding's name is matched without regard to case. "br, gzip" comes with a plain body that
    // must be left alone, an empty body stays an empty answer, and error bodies are unpacked as
    // well.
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

TEST_F(SdkPipeline, AProxyCarriesAllButWhatBypassesIt)
{
    const Uri proxy(server.Url());
    // The proxy is the test server itself, so direct and proxied calls are recorded in the same
    // place. They differ in the request line: a path alone when direct, a full URL through the
    // proxy.
    MorvoConfigs::Change([&](MorvoConfigs& configs)
                         { configs.proxyConfig = {proxy.host, *proxy.port, "me", "pw", {}, true}; });
    Greet();
    config.serviceURL = "http://greeter.invalid";
    shape = [](DefaultRequest& wire) { wire.hostPrefix = "eu."; };
    Greet();
    EXPECT_EQ(Received()[0].path, "/greet");
    EXPECT_EQ(Received()[1].path, "http://eu.greeter.invalid/greet");
    EXPECT_THAT(Sent("proxy-authorization"), ElementsAre("", "Basic bWU6cHc="));

    // The slash would end the host name early and make thief.invalid the target, so the call has
    // to fail.
    shape = [](DefaultRequest& wire) { wire.hostPrefix = "thief.invalid/"; };
    EXPECT_THROW(Greet(), MorvoClientException);
}

TEST_F(SdkPipeline, ManyCallsShareOneConnectionAndOutliveTheirClient)
{
    config.httpClientCacheSize = config.maxConnectionsPerServer = 1;
    config.retryMode = RequestRetryMode::Adaptive;
    config.maxErrorRetry = 5;
    // Sixteen calls and four retries make 20 requests. On a single connection the four delays
    // can't overlap, hence at least 4 x 20 = 80 ms. Five retries are enough even for a call that
    // meets all four refusals.
    Script(std::deque<Reply>(4, {.status = 503, .delay = 20ms}));
    const auto start = std::chrono::steady_clock::now();
    std::vector<std::future<std::shared_ptr<Greeting>>> calls;
    {
        const GreeterClient client(config);
        for (int call = 0; call < 16; ++call)
        {
            calls.push_back(client.GreetAsync(request, options));
            // Changes the shared settings while calls are under way, which must not disturb them.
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
    // The lookup blocks for six seconds, so the caller has to give up at its own limit without
    // waiting for the lookup to end.
    config.SetTimeout(50ms);
    const auto start = std::chrono::steady_clock::now();
    EXPECT_THROW(Greet(), HttpRequestException);
    EXPECT_LT(std::chrono::steady_clock::now() - start, nameServersSilence / 2);
}

TEST_F(SdkPipeline, ManyRedirectsHaveNoMoreTimeThanOneAnswer)
{
    config.maxErrorRetry = 0;
    config.SetTimeout(500ms);
    // Ten redirects would take two seconds. With one limit of 500 ms for the whole chain, requests
    // go out at about 0, 200 and 400 ms, so three at most.
    Script(std::deque<Reply>(10, {.status = 307, .headers = {{"Location", "/greet"}}, .delay = 200ms}));
    EXPECT_THROW(Greet(), HttpRequestException);
    EXPECT_LE(Received().size(), 3);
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

TEST_F(SdkPipeline, ARefusalCountsAlsoWhenItsBodyBreaksOff)
{
    // The body has just 35 bytes, so a cut at 75 falls inside it only if the head is counted too.
    // The status is known by then and decides: a 403 is reported at once, not retried as a broken
    // connection.
    Script({{.status = 403, .body = R"({"code":"Forbidden","message":"no"})", .cutAfter = 75}});
    EXPECT_THAT([&] { Greet(); },
                testing::Throws<MorvoServiceException>(testing::Field(&MorvoServiceException::statusCode, 403)));
    EXPECT_EQ(Received().size(), 1);
    EXPECT_THAT(Sleeps(), testing::IsEmpty());
}

TEST_F(SdkPipeline, WhoWaitsForAConnectionHasNoMoreTimeThanOthers)
{
    Script({{}, {.delay = 300ms}});
    const auto client = std::make_shared<HttpClient>(1);
    HttpRequest call{.url = server.Url(), .streamsAnswer = true};
    // Holds the client's one connection for as long as its body stream lives.
    HttpResponse first = client->Send(call, {});
    call.timeout = 500ms;
    // Launched at once, so that its time runs while it waits for the connection.
    auto second = std::async(std::launch::async, [&] { return client->Send(call, {}); });
    std::this_thread::sleep_for(400ms);
    // Frees the connection after 400 ms. The answer takes 300 ms more, 700 in all, which is over
    // the limit of 500. Were the time counted from getting the connection, the call would succeed.
    first = {};
    EXPECT_THROW(second.get(), HttpRequestException);
}
TEST_F(SdkPipeline, ALargeAnswerIsReadAsItComes)
{
    /// A long menu that nobody holds in memory.
    struct Menu : Stream
    {
        std::string dish = R"({"dish":"Soup of the day, with bread and a smile","price":12},)";
        std::string next = R"({"text":"hello","menu":[)";
        int dishesLeft = 300'000;

        std::size_t Read(std::span<char> buffer) override
        {
            // After the last dish comes "{}]}", whose empty object takes up the comma left by the
            // dish before it. The counter is then -1, the text stays empty and Read returns 0,
            // which is the end.
            if (next.empty() && dishesLeft >= 0)
                next = dishesLeft-- > 0 ? dish : "{}]}";
            const std::size_t count = next.copy(buffer.data(), buffer.size());
            next.erase(0, count);
            return count;
        }
    };
    const auto megabytes = [](const std::string& figure)
    {
        std::ifstream status("/proc/self/status");
        std::string word;
        while (word != figure + ":")
            status >> word;
        status >> word;
        return std::stoi(word) / 1024;
    };
    config.transport = [](const HttpRequest&, std::stop_token)
    { return HttpResponse{.status = 200, .bodyStream = std::make_shared<Menu>()}; };
    std::ofstream("/proc/self/clear_refs") << 5; // forgets the highest use so far
    const int before = megabytes("VmRSS");
    EXPECT_EQ(Greet()->text, "hello");
#ifdef FENWOBLE_SANITIZE
    constexpr int most = 400; // it keeps what was freed for a while
#else
    constexpr int most = 40; // for 18 megabytes
#endif
    // Compares the peak with the earlier use, since memory taken and freed again would not show in
    // VmRSS.
    EXPECT_LT(megabytes("VmHWM") - before, most);
}
}
