/*
 * Checks the SDK's helpers one by one: text encoding and signing, request addresses, times,
 * comparison, caches, background work, hashing and cipher streams, and child processes. Most tests
 * compare results with fixed expected values. Those on SdkTest can set the clock, the environment
 * and the SDK's settings; Pass moves the clock on, so hours of cache age take no real time. The
 * threaded tests order their steps with promises and not with sleeps.
 */
#include "backend/sdk/SdkTest.h"
#include "backend/sdk/runtime/DefaultRequest.h"
#include "backend/sdk/runtime/Failures.h"
#include "backend/sdk/util/Equality.h"
#include "backend/sdk/util/ModelProperties.h"
#include "backend/sdk/util/caches/Cache.h"
#include "backend/sdk/util/caches/Hashing.h"
#include "backend/sdk/util/caches/LruCache.h"
#include "backend/sdk/util/http/UserAgent.h"
#include "backend/sdk/util/streams/CipherStreams.h"
#include "backend/sdk/util/streams/HashStream.h"
#include "backend/sdk/util/system/Paths.h"
#include "backend/sdk/util/system/Process.h"
#include "backend/sdk/util/text/ConstantClass.h"
#include "backend/sdk/util/threads/AsyncHelpers.h"
#include "backend/sdk/util/threads/BackgroundDispatcher.h"

#include <boost/describe/class.hpp>
#include <fstream>

namespace Morvo
{
using namespace std::chrono_literals;
using testing::ElementsAre;
using testing::HasSubstr;

TEST(SdkLibrary, IncludesNothingOfTheGame)
{
    // The path is relative, so the test has to run from the root of the source tree; elsewhere the
    // iterator throws.
    for (const auto& file : std::filesystem::recursive_directory_iterator("src/backend/sdk"))
    {
        std::ifstream text(file.path());
        for (std::string line; file.is_regular_file() && std::getline(text, line);)
            EXPECT_TRUE(!line.starts_with("#include \"") || line.starts_with("#include \"backend/sdk/"))
                << file << line;
    }
}

TEST_F(SdkTest, TextsForAddressesAndSignatures)
{
    const Uri service("https://Host.invalid:443"), storage("https://bucket.storage.eu.invalid/");
    // The plus sign marks a label that may span several segments. Its slash stays, giving c/d%20e,
    // while the slash in {One} becomes %2F.
    const PathResources labels{{"{One}", "a/b"}, {"{Many+}", "c/d e"}};
    ParameterCollection parameters;
    // A name with several values appears once for each of them. Names are sorted, so A comes
    // before b, and a parameter without a value is left out.
    parameters.Add("b", std::vector<std::string>{"2", "x y"});
    parameters.Add("A", "1");
    parameters.Add("none", std::nullopt);
    // Pairs what a helper made with what is expected. For signing, a path is encoded twice, so a
    // space becomes %20 and then %2520, but once for the storage host. An encoded slash survives
    // encoding, while a stray percent sign becomes %25. Of repeated query names the last wins, and
    // a value starts after the first equals sign, so a=2=3 gives "2=3".
    const std::pair<std::string, std::string> cases[] = {
        {UrlEncode("a /é~", false), "a%20%2F%C3%A9~"},
        {UrlEncode(1738, "a/$~", true), "a/$%7E"},
        {ProtectEncodedSlashUrlEncode("a b%2fc%%2F", false), "a%20b%2Fc%25%2F"},
        {ResolveResourcePath("/{One}/{Many+}", labels), "/a%2Fb/c/d%20e"},
        {CanonicalizeResourcePath(service, "/"), "/"},
        {CanonicalizeResourcePath(service, "/a b", true), "/a%2520b"},
        {CanonicalizeResourcePath(storage, "/a b", true), "/a%20b"},
        {CanonicalizeResourcePath(Uri("https://a.storage-control.eu.invalid/v1"), "{One}", true, labels, 2),
         "/v1/a%252Fb"},
        {GetParametersAsString(parameters), "A=1&b=2&b=x%20y"},
        {CalculateStringToSignV2(parameters, "https://host.invalid"), "POST\nhost.invalid\n/\nA=1&b=2&b=x%20y"},
        {ParseQueryParameters("/?a=1&&b&a=2=3").at("a").value(), "2=3"},
        {service.AbsoluteUri(), "https://host.invalid/"},
        {DetermineService("https://userid-test.eu.invalid"), "userid"},
        {CompressSpaces(" a \t\n b "), " a b "},
        {std::string(GetExtension("a.tar.gz")) + std::string(GetExtension("a.d/b")) + std::string(GetExtension("a.")),
         ".gz"},
        {BytesToHexString(HexStringToBytes("0aFf")), "0AFF"},
        {FromBase64("Zm9v\nYg==") + FromMemoryStream(MemoryStream("fo")), "foobZm8="},
        {ToHex(ComputeMD5Hash("abc"), true), "900150983cd24fb0d6963f7d28e17f72"},
        // From RFC 4231.
        {ToHex(HMACSignBinary("what do ya want for nothing?", "Jefe", SigningAlgorithm::HmacSHA256), true),
         "5bdcc146bf60754e6a042426089575c75a003f089d2739839dec58b964ec3843"},
        {FailureOf([] { HMACSign("", "key", SigningAlgorithm::HmacSHA1); }), "Please specify data to sign."},
    };
    for (const auto& [made, expected] : cases)
        EXPECT_EQ(made, expected);
    // Two digits make a byte, so an odd number of them is refused.
    EXPECT_THROW(HexStringToBytes("abc"), ArgumentOutOfRangeException);
    // A missing character, padding in the middle, a foreign character, and nothing but padding.
    for (const char* damaged : {"Zm9", "Z=9v", "Zm9!", "===="})
        EXPECT_THROW(FromBase64(damaged), FormatException) << damaged;
}

// 33 times 0xFFFFFFFF cut to 32 bits is 0xFFFFFFDF, and XOR with 1 makes 0xFFFFFFDE. The sum has
// to wrap at 32 bits to agree.
static_assert(Hashing::CombineHashes({}) == 0 && Hashing::CombineHashes({0xFFFF'FFFF, 1}) == 0xFFFF'FFDE);
static_assert(IsAbsolutePath("/a") && !IsAbsolutePath("a/b"));
// "C:a" depends on the current directory of drive C and "\a" on the current drive, so neither
// names a fixed place.
static_assert(IsPartiallyQualifiedForWindows("C:a") && IsPartiallyQualifiedForWindows("\\a") &&
              !IsPartiallyQualifiedForWindows("C:\\a") && !IsPartiallyQualifiedForWindows("//host"));
static_assert(MorvoPropertyAttribute{.min = 1}.Min() == 1 && MorvoPropertyAttribute{.min = 1}.Max() == INT64_MAX);

TEST_F(SdkTest, TheAddressOfARequest)
{
    const MorvoWebServiceRequest original;
    DefaultRequest request(original, "Service");
    request.endpoint = Uri("https://host.invalid/v1");
    request.resourcePath = "/a b%2Fc";
    // A sub-resource without a value appears as its bare name. The ampersand inside a value must
    // be escaped, or it would start a parameter of its own.
    request.subResources = {{"acl", std::nullopt}, {"version", "1&admin=1"}};
    request.parameters.Add("q", "x y");
    EXPECT_EQ(request.ComposeUrl(), "https://host.invalid/v1/a%20b%2Fc?acl&version=1%26admin%3D1");

    request.subResources.clear();
    // From here on q is part of the address; above it was left out, although it was already set.
    request.useQueryString = true;
    // With this version the path is a template filled from pathResources, and a value's slash and
    // question mark are escaped so that it remains one segment.
    request.marshallerVersion = 2;
    request.resourcePath = "/items/{Id}";
    request.pathResources["{Id}"] = "a/b?";
    EXPECT_EQ(request.ComposeUrl(), "https://host.invalid/v1/items/a%2Fb%3F?q=x%20y");
    // The bytes form a character that reverses the direction of writing, which can make an address
    // look like another. It is refused in a label's value and, below, in the path itself.
    request.pathResources["{Id}"] = "gpj.\xE2\x80\xAE";
    // Composes the address anew at each call, so it sees the request as it stands then.
    const auto failure = [&] { return FailureOf<MorvoClientException>([&] { request.ComposeUrl(); }); };
    EXPECT_THAT(failure(), testing::StartsWith("Target resource path [items/{Id}] has bidirectional characters"));
    request.pathResources.clear();
    request.resourcePath = "/gpj.\xE2\x80\xAE";
    for (const int version : {1, 2})
    {
        request.marshallerVersion = version;
        EXPECT_THAT(failure(), testing::HasSubstr("has bidirectional characters")) << version;
    }
}

TEST_F(SdkTest, TimesAsTextsAndNumbers)
{
    // Shows up as .010 in the ISO text below. Parsing a text is not shifted by it.
    MorvoConfigs::Change([](MorvoConfigs& configs) { configs.manualClockCorrection = 10ms; });
    EXPECT_EQ(GetFormattedTimestampRFC822(8), "Tue, 05 Mar 2024 07:08:00 GMT");
    EXPECT_EQ(GetFormattedTimestampISO8601(), "2024-03-05T07:00:00.010Z");
    EXPECT_EQ(FormatISO8601(earliestInstant), "0001-01-01T00:00:00.000Z");
    // Six spellings of one instant. 08:30 at +01:30 is 07:00 UTC, and a text without a zone is
    // taken as UTC.
    for (const char* text : {"2024-03-05T07:00:00Z", "2024-03-05 08:30:00.000+01:30", "20240305T070000Z",
                             "2024-03-05T07:00", "03/05/2024 07:00:00", "Tue, 05 Mar 2024 07:00:00 GMT"})
        EXPECT_EQ(TryParseInstant(text), now.load()) << text;
    // A day that doesn't exist and trailing words are refused, so the whole text has to fit.
    for (const char* text : {"", "2024-02-30", "2024-03-05T07:00:00 or so", "soon"})
        EXPECT_FALSE(TryParseInstant(text)) << text;

    // Halves go to the even neighbour: 0.5 becomes 0 and 1.5 becomes 2.
    EXPECT_EQ(ConvertToUnixEpochSeconds(epochStart + 500ms), 0);
    EXPECT_EQ(ConvertToUnixEpochSeconds(epochStart + 1500ms), 2);
    // Lies beyond the signed 32-bit range, which ends at 2,147,483,647.
    EXPECT_EQ(ConvertToUnixEpochSeconds(*TryParseInstant("2100-01-01")), 4'102'444'800);
}

TEST_F(SdkTest, TheUserAgent)
{
    EXPECT_EQ(InternalSDKUtils::BuildUserAgentString("1.2"),
              "morvo-sdk-cpp-std/1.2 morvo-sdk-cpp-core/1.0.0.0 Fenwoble/0 OS/Fenwoble_Linux");
    // A name given here replaces both SDK entries, and an empty version turns into 1.0.0.0.
    InternalSDKUtils::SetUserAgent("tool", "", "extra");
    EXPECT_EQ(InternalSDKUtils::BuildUserAgentString("1.2"), "tool/1.0.0.0 Fenwoble/0 OS/Fenwoble_Linux extra");
    // With both names empty the SDK's own entries return, along with details of the system. These
    // differ by machine, hence the pattern.
    InternalSDKUtils::SetUserAgent("", "");
    variables["Morvo_EXECUTION_ENV"] = "ci";
    EXPECT_THAT(InternalSDKUtils::BuildUserAgentString("1.2"),
                testing::MatchesRegex(
                    "morvo-sdk-cpp-std/1.2 morvo-sdk-cpp-core/1.0.0.0 cpp/[0-9]+ OS/Linux_[^ ]+ exec-env/ci"));
}

namespace Greeter::Model
{
struct Flavour : ConstantClass<Flavour>
{
    using ConstantClass::ConstantClass;
    // FindValue takes its spelling from here, so "SWEET" comes back as "Sweet".
    static constexpr std::string_view declared[] = {"Sweet", "Sour"};

    bool IsSetValue() const { return !Value().empty(); }
    // Returns an int on purpose, to provoke the complaint about a result that isn't a bool.
    int IsSetOddly() const { return 1; }
    // Makes the two methods visible to IsPropertySet, which looks for "IsSet" followed by the
    // property's name. A method left out of this list would not be found.
    BOOST_DESCRIBE_CLASS(Flavour, (), (IsSetValue, IsSetOddly), (), ())
};
}

TEST_F(SdkTest, ConstantsIgnoreCaseAndKeepWhatTheyDontKnow)
{
    using Greeter::Model::Flavour;
    EXPECT_EQ(Flavour::FindValue("SWEET").Value(), "Sweet");
    // Values that are equal must hash alike, so the hash has to ignore case as the comparison
    // does.
    EXPECT_EQ(Flavour("sour").GetHashCode(), Flavour("Sour").GetHashCode());
    EXPECT_TRUE(Flavour("sour") == Flavour("SOUR") && "sOUR" == Flavour("Sour") && Flavour("Sour") != "Sweet");
    EXPECT_EQ(Flavour::FindValue("uMami").ToString(), "uMami");

    EXPECT_TRUE(IsPropertySet(Flavour("Sour"), "Value"));
    EXPECT_FALSE(IsPropertySet(Flavour(), "Value"));
    EXPECT_THAT(FailureOf([] { IsPropertySet(Flavour(), "Oddly"); }), HasSubstr("didn't return a bool"));
    EXPECT_THAT(FailureOf([] { IsPropertySet(Flavour(), "Colour"); }), HasSubstr("Could not find an IsSet method"));
}

TEST_F(SdkTest, WhatIsKeptApartIsComparedByWhatItHolds)
{
    // Makes a new object each time, so equal results can't come from equal pointers.
    const auto text = [](const char* is) { return std::make_shared<std::string>(is); };
    using Text = std::shared_ptr<std::string>;
    using Texts = std::vector<Text>;
    const auto texts = [](Texts are) { return std::make_shared<Texts>(std::move(are)); };
    EXPECT_TRUE(AreEqual(text("a"), text("a")) && AreEqual(Text(), Text()));
    // Null equals null but not an empty text, whichever side it is on.
    EXPECT_FALSE(AreEqual(text("a"), text("b")) || AreEqual(text(""), Text()) || AreEqual(Text(), text("")));
    EXPECT_TRUE(AreEqual(texts({text("a"), nullptr}), texts({text("a"), nullptr})));
    EXPECT_FALSE(AreEqual(texts({text("a"), nullptr}), texts({text("a")})));
    EXPECT_FALSE(AreEqual(texts({}), std::shared_ptr<Texts>()));

    using Prices = std::unordered_map<std::string, int>;
    const auto prices = [](Prices are) { return std::make_shared<Prices>(std::move(are)); };
    // The order in which the entries were added must not matter.
    EXPECT_TRUE(DictionariesAreEqual(prices({{"Egg", 1}, {"Milk", 2}}), prices({{"Milk", 2}, {"Egg", 1}})));
    EXPECT_FALSE(DictionariesAreEqual(prices({{"Egg", 1}, {"Milk", 2}}), prices({{"Egg", 1}, {"Milk", 3}})));
    EXPECT_FALSE(DictionariesAreEqual(prices({}), std::shared_ptr<Prices>()));
}

TEST_F(SdkTest, ACacheKeepsWhatIsInUse)
{
    Cache<std::string, int> cache;
    int made = 0;
    const auto make = [&](const std::string&) { return ++made; };
    // The maker for "outer" calls the same cache, so the cache must not block itself while a value
    // is being made. Inner gives 1, and 1 + 10 = 11.
    EXPECT_EQ(cache.GetValue("outer", [&](const auto&) { return cache.GetValue("inner", make) + 10; }), 11);
    for (int round = 0; round < 2; ++round)
    {
        // Inner is used after five hours and again after ten, so it stays. Outer has been idle for
        // all ten and is gone from the keys below.
        Pass(5h);
        bool wasKept = false;
        EXPECT_EQ(cache.GetValue("inner", make, &wasKept), 1);
        EXPECT_TRUE(wasKept);
    }
    EXPECT_EQ(cache.GetValue("new", make), 2);
    EXPECT_THAT(cache.Keys(), ElementsAre("inner", "new"));
    // Seven hours without use are too many for both entries: inner is made anew, and "new" fails
    // below because there is no maker to replace it.
    Pass(7h);
    EXPECT_EQ(cache.GetValue("inner", make), 3);
    EXPECT_EQ(FailureOf([&] { cache.GetValue("new", nullptr); }), "Unable to calculate value for key new");

    // Rejects values up to 3, the one now in the cache. In the first call the predicate forbids
    // another try, so the exception gets through. In the second the entry is dropped and made
    // again as 4.
    const auto needsAFreshOne = [&] { return cache.GetValue("inner", make) > 3 ? made : throw IOException("stale"); };
    EXPECT_THROW(cache.UseCache("inner", needsAFreshOne, {}, [](const auto&) { return false; }), IOException);
    EXPECT_EQ(cache.UseCache("inner", needsAFreshOne), 4);
    MorvoConfigs::Change([](MorvoConfigs& configs) { configs.useSdkCache = false; });
    EXPECT_EQ(cache.GetValue("inner", make), 5);

    // With room for two, the second use of "a" leaves "b" as the one longest unused, so "c" pushes
    // it out. "a" keeps its first value, 6.
    LruCache<std::string, int> latest(2);
    for (const char* key : {"a", "b", "a", "c"})
        latest.GetOrAdd(key, make);
    EXPECT_EQ(latest.TryGetValue("a"), 6);
    EXPECT_FALSE(latest.TryGetValue("b"));
}

TEST_F(SdkTest, TheDispatcherDropsWhatIsTooMuchAndFinishesTheRest)
{
    std::promise<void> isBusy, mayGoOn;
    // Needs no lock: the dispatcher's handler fills it, and it is read after the scope has ended,
    // when the destructor has finished the queue.
    std::vector<int> handled;
    {
        BackgroundDispatcher<int> dispatcher(
            [&](int number)
            {
                if (number > 0)
                    return handled.push_back(number);
                // The number 0 holds the worker until the queue has been filled. Its exception
                // must not keep the later numbers from being handled.
                isBusy.set_value();
                mayGoOn.get_future().wait();
                throw IOException("ignored");
            });
        dispatcher.Dispatch(0);
        // Waits until 0 has left the queue, so that all the room is free for the numbers that
        // follow.
        isBusy.get_future().wait();
        // The queue has room for 100, so 101 is dropped and the last number handled is 100.
        for (int number = 1; number <= 101; ++number)
            dispatcher.Dispatch(number);
        mayGoOn.set_value();
    }
    ASSERT_EQ(handled.size(), 100);
    EXPECT_EQ(handled.back(), 100);

    std::promise<std::thread::id> heardOn;
    EventSource<int> event;
    event.Add([&](int) { heardOn.set_value(std::this_thread::get_id()); });
    InvokeInBackground(event, 1);
    EXPECT_NE(heardOn.get_future().get(), std::this_thread::get_id());
}

TEST_F(SdkTest, RunSyncServesItsWorkOnTheCallingThread)
{
    // The context is captured on the calling thread, before the other thread starts. That thread
    // then waits for a job it posted back, which can end only if RunSync runs posted jobs while it
    // waits.
    const auto work = []
    {
        return std::async(std::launch::async,
                          [context = ExclusiveSynchronizationContext::Current()]
                          {
                              // Shared with the job, so the promise still exists while set_value
                              // returns, even if the waiting side has already gone on.
                              const auto ranOn = std::make_shared<std::promise<std::thread::id>>();
                              context->Post([ranOn] { ranOn->set_value(std::this_thread::get_id()); });
                              return ranOn->get_future().get();
                          });
    };
    EXPECT_EQ(AsyncHelpers::RunSync(work), std::this_thread::get_id());
    EXPECT_THROW(AsyncHelpers::RunSync([] { return std::async([] { throw IOException("no"); }); }), IOException);
    EXPECT_FALSE(ExclusiveSynchronizationContext::Current());
}

TEST_F(SdkTest, StreamsThatHashAndEncrypt)
{
    const auto of = GenerateMemoryStreamFromString;
    const auto md5 = Digest::Algorithm::MD5;
    EXPECT_EQ(HashStream(of("abc"), md5, ComputeMD5Hash("abc"), 3).ReadToEnd(), "abc");
    EXPECT_EQ(FailureOf([&] { HashStream(of("abd"), md5, ComputeMD5Hash("abc"), 3).ReadToEnd(); }),
              "Expected hash not equal to calculated hash");

    // The first block of the CBC example in NIST SP 800-38A.
    const std::string key = HexStringToBytes("2b7e151628aed2a6abf7158809cf4f3c"),
                      iv = HexStringToBytes("000102030405060708090a0b0c0d0e0f");
    // A whole block goes in and exactly one comes out, so this stream adds no padding.
    EXPECT_EQ(
        ToHex(EncryptUploadPartStream(of(HexStringToBytes("6bc1bee22e409f96e93d7e117393172a")), key, iv).ReadToEnd(),
              true),
        "7649abac8119b246cee98e9b12e9197d");
    // Nothing, one byte short of a block, exactly one block, and one byte over 1,250 blocks.
    for (const std::size_t size : {0, 15, 16, 20'001})
    {
        const std::string plain(size, 'p');
        EncryptStream encrypting(of(plain), key, iv);
        const std::string sealed = encrypting.ReadToEnd();
        EXPECT_EQ(encrypting.Length(), sealed.size());
        EXPECT_EQ(DecryptStream(of(sealed), key, iv).ReadToEnd(), plain);
        // Without its first byte the text is no longer a multiple of 16, which must be an error
        // and not garbled output.
        EXPECT_THROW(DecryptStream(of(sealed.substr(1)), key, iv).ReadToEnd(), InvalidDataException);
    }

    EncryptUploadPartStream first(of(std::string(32, 'a')), key, iv);
    std::string parts = first.ReadToEnd();
    // The vector has to be fetched after the first part is read to its end, because the next part
    // chains on from there. The last part uses EncryptStream, so all parts together decrypt as one
    // stream with the first vector.
    parts += EncryptStream(of("rest"), key, first.InitializationVector()).ReadToEnd();
    EXPECT_EQ(DecryptStream(of(parts), key, iv).ReadToEnd(), std::string(32, 'a') + "rest");
}

TEST_F(SdkTest, AProcessMayFillBothOutputs)
{
    // A million bytes are more than a pipe holds by default, so the child would hang unless both
    // outputs are read as they come. The last argument becomes $0 and checks that quotes and a
    // trailing backslash arrive unchanged.
    const auto result =
        RunProcessAsync({"sh", {"-c", "head -c 1000000 /dev/zero >&2; printf %s \"$0\"; exit 3", "a \"b\" \\"}}).get();
    EXPECT_EQ(result.exitCode, 3);
    EXPECT_EQ(result.standardOutput, "a \"b\" \\");
    EXPECT_EQ(result.standardError.size(), 1'000'000);
    // A program that can't be started is an exception and not an exit code.
    EXPECT_THROW(RunProcess({"/no/such/program", {}}), IOException);
}
}
