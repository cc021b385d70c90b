/*
 * Checks the signers in two ways: against signatures written out as text, and by working out on
 * the service's side what a received request should have been signed with. The fixture holds one
 * request for signing directly, while RawClient and Greeter send theirs through the whole pipeline
 * to a LoopbackServer. The helpers then rebuild the canonical text, the key and the chunk
 * signatures from what arrived. All of it relies on the fixture's standing clock, since the date
 * goes into both key and signature.
 */
#include "backend/LoopbackServer.h"
#include "backend/sdk/RawClient.h"
#include "backend/sdk/ReadmeSamples.h"
#include "backend/sdk/SdkTest.h"
#include "backend/sdk/auth/CanonicalRequest.h"
#include "backend/sdk/auth/Morvo3Signer.h"
#include "backend/sdk/auth/Morvo4PreSignedUrlSigner.h"
#include "backend/sdk/auth/MorvoSigner.h"
#include "backend/sdk/auth/SmallSigners.h"
#include "backend/sdk/credentials/MorvoCredentials.h"
#include "backend/sdk/credentials/regions/RegionEndpoint.h"
#include "backend/sdk/runtime/RequestMetrics.h"
#include "backend/sdk/runtime/handlers/RequestHandlers.h"
#include "backend/sdk/util/streams/ChunkedUploadWrapperStream.h"

#include <boost/algorithm/string/replace.hpp>
#include <openssl/hmac.h>
#include <openssl/sha.h>

namespace Morvo
{
using testing::HasSubstr;

namespace
{
// The signatures that are written out below were worked out with another language's HMAC, from canonical texts that
// were put together by hand.
class SdkSigners : public SdkTest
{
protected:
    // The request gathers awkward cases: a path with spaces, a parameter with an empty value and
    // one with none, names that differ only in case, and a subresource without a value. A changed
    // value here changes the signatures written out below.
    SdkSigners()
    {
        request.endpoint = Uri(*config.serviceURL);
        request.resourcePath = "/menu/of the day";
        request.useQueryString = true;
        request.parameters.Add("b", "x y");
        request.parameters.Add("a", "");
        request.parameters.Add("A", "1");
        request.parameters.Add("none", std::nullopt);
        request.subResources["hot"] = {};
        request.content = R"({"dish":"soup"})";
    }

    void SignWith(const AbstractMorvoSigner& signer) { signer.Sign(request, config, metrics, "key", "secret"); }

    // A service's side of a signature, with nothing of the SDK's signers in it.
    static const unsigned char* Raw(const std::string& text)
    {
        return reinterpret_cast<const unsigned char*>(text.data());
    }
    static std::string Mac(const std::string& key, const std::string& data)
    {
        unsigned char mac[32];
        HMAC(EVP_sha256(), key.data(), int(key.size()), Raw(data), data.size(), mac, nullptr);
        // Built from a range, because a MAC may hold zero bytes and a C string would end at the
        // first.
        return {mac, mac + 32};
    }
    static std::string Sha(const std::string& data)
    {
        unsigned char hash[32];
        SHA256(Raw(data), data.size(), hash);
        return ToHex(std::string(hash, hash + 32), true);
    }

    // Each MAC is the key of the next, from the secret through date, region and service to the
    // closing word. Date and region are fixed: the clock stands on 5 March 2024, and us-east-1 is
    // expected for the loopback server, whose address names no region.
    static std::string KeyOf(const std::string& service)
    {
        return Mac(Mac(Mac(Mac("Morvo4secret", "20240305"), "us-east-1"), service), "morvo4_request");
    }
    // These are the lines between the algorithm's name and the hash in a text to be signed: the
    // time, then the scope of the key.
    static std::string WhenAndWhere(ReceivedRequest& request, const std::string& service)
    {
        return "\n" + request.headers["x-mrv-date"] + "\n20240305/us-east-1/" + service + "/morvo4_request\n";
    }
    /// What a request without a query must be signed with.
    static std::string SignatureOf(ReceivedRequest request, const std::string& service)
    {
        // The request is taken by value because looking up a header with [] may add it. A signed
        // header that didn't arrive then counts as empty, and the signatures differ.
        const std::string authorization = request.headers["authorization"];
        // 14 is the length of "SignedHeaders=", so the names start right after it and run up to
        // the next comma.
        const std::size_t namesAt = authorization.find("SignedHeaders=") + 14;
        const std::string names = authorization.substr(namesAt, authorization.find(',', namesAt) - namesAt);
        std::string canonical = request.method + "\n" + request.path + "\n\n";
        // The names are taken in the order the request lists them, so this helper doesn't judge
        // that order. The written-out signature of the first test does.
        for (const std::string& name : Split(names, ';'))
            canonical += name + ":" + request.headers[name] + "\n";
        canonical += "\n" + names + "\n" + request.headers["x-mrv-content-sha256"];
        return ToHex(Mac(KeyOf(service), "Morvo4-HMAC-SHA256" + WhenAndWhere(request, service) + Sha(canonical)), true);
    }

    /// The body of an upload in chunks, when all its signatures are right.
    static std::string CheckedBody(ReceivedRequest upload)
    {
        const std::string key = KeyOf("pantry"), when = WhenAndWhere(upload, "pantry");
        std::string signature = SignatureOf(upload, "pantry"), body;
        // The signature in the header is the seed of the chain, so no chunk can be right when it
        // is wrong.
        if (!upload.headers["authorization"].ends_with("Signature=" + signature))
            return "wrong seed";
        for (std::string rest = upload.body;;)
        {
            // The size is hexadecimal and parsing stops at the semicolon. If the closing chunk is
            // missing, std::stoul throws on the empty rest.
            const std::size_t size = std::stoul(rest, nullptr, 16);
            const std::string data = rest.substr(rest.find("\r\n") + 2, size);
            // Each signature covers the one before it, so a chunk that is changed, dropped or
            // moved breaks the chain from there on.
            signature = ToHex(
                Mac(key, "Morvo4-HMAC-SHA256-PAYLOAD" + when + signature + "\n" + Sha("") + "\n" + Sha(data)), true);
            // The whole chunk is written anew and compared, which also checks the capital hex
            // digits and the line ends.
            const std::string chunk = fmt::format("{:X};chunk-signature={}\r\n{}\r\n", size, signature, data);
            if (!rest.starts_with(chunk))
                return "wrong chunk";
            rest.erase(0, chunk.size());
            body += data;
            // The chunk of size zero is signed like the others and must be the last thing in the
            // body.
            if (size == 0)
                return rest.empty() ? body : "more after the end";
        }
    }

    // The order of these members matters: config and operation must exist before request is built
    // from them.
    ClientConfig config = RawClient::ConfigFor("https://pantry.eu-west-1.example.test:8443");
    MorvoWebServiceRequest operation;
    DefaultRequest request{operation, "Pantry"};
    RequestMetrics metrics;
};
}

// The second round signs a request that already carries the first round's headers, and must still
// give the same text. The trace id is not among the signed headers. "x-notez" comes before
// "x-note_" because "Z" sorts before "_" while "z" would sort after it.
TEST_F(SdkSigners, Version4SignsAlikeEachTimeAndKeepsTheTokenOutOfTheMetrics)
{
    request.headers.Set("X-Note_", "a \t b ");
    request.headers.Set("X-Notez", "1");
    request.headers.Set("X-Mrvn-Trace-Id", "7");
    request.headers.Set("x-mrv-security-token", "to/ken");
    for (int round = 0; round < 2; ++round)
    {
        SignWith(Morvo4Signer());
        EXPECT_EQ(request.headers.Get("Authorization"),
                  "Morvo4-HMAC-SHA256 Credential=key/20240305/eu-west-1/pantry/morvo4_request, "
                  "SignedHeaders=host;x-mrv-content-sha256;x-mrv-date;x-mrv-security-token;x-notez;x-note_, "
                  "Signature=e562b7e55d875d7ff3ccd4aabdbb2216b1adba879cbc378056717bcbaf0402d8");
    }
    // The token goes into the signature as it is, but the canonical text kept in the metrics shows
    // stars.
    EXPECT_THAT(metrics.properties[Metric::CanonicalRequest][0], HasSubstr("x-mrv-security-token:***\n"));
    SignWith(Morvo4Signer(false));
    EXPECT_EQ(request.headers.Get("X-Mrv-Content-SHA256"), "UNSIGNED-PAYLOAD");
}

TEST_F(SdkSigners, AStreamIsSignedAsWhatIsSentOfIt)
{
    SignWith(Morvo4Signer());
    const std::string signedText = request.headers.Get("Authorization");
    // Taking the content out leaves the stream as the only body. With its position at 4, "skip" is
    // passed over and the rest equals the old content, so the signature must be the same.
    const auto stream = GenerateMemoryStreamFromString("skip" + *std::exchange(request.content, {}));
    stream->Seek(4);
    request.SetContentStream(stream);
    SignWith(Morvo4Signer());
    EXPECT_EQ(request.headers.Get("Authorization"), signedText);
    EXPECT_EQ(stream->Position(), 4) << "it is sent next";
}

// Joins each base with each path, 35 pairs in all, to try missing, single and doubled slashes. The
// path in the canonical text must be the sent one with its percent signs encoded once more, so
// "%20" is signed as "%2520".
TEST_F(SdkSigners, ThePathIsSignedAsItIsSent)
{
    for (const char* base : {"", "/", "/base", "/base/", "/my%20base/"})
        for (const char* path : {"", "/", "x", "/x", "//x", "/x/", "/{Deep+}"})
        {
            SCOPED_TRACE(fmt::format("{} and {}", base, path));
            request.marshallerVersion = 2;
            request.pathResources = {{"{Deep+}", "/a/b"}};
            request.endpoint = Uri(std::string("https://pantry.example.test") + base);
            request.resourcePath = path;
            // Otherwise the first entry would still be the canonical text of an earlier pair.
            metrics.properties.clear();
            SignWith(Morvo4Signer());
            const std::string sent = Uri(request.ComposeUrl()).absolutePath;
            EXPECT_THAT(metrics.properties[Metric::CanonicalRequest].at(0),
                        testing::StartsWith("POST\n" + boost::replace_all_copy(sent, "%", "%25") + "\n"));
        }
}

// The static SignRequest returns the signature as query parameters, with the scope naming
// "storage" instead of "pantry" and the host as the one signed header. The ordinary Sign refuses
// to work for this signer.
TEST_F(SdkSigners, APreSignedAddressCarriesItsSignatureInTheQuery)
{
    request.httpMethod = "GET";
    EXPECT_EQ(Morvo4PreSignedUrlSigner::SignRequest(request, config, metrics, "key", "secret").ForQueryParameters(),
              "X-Mrv-Algorithm=Morvo4-HMAC-SHA256&X-Mrv-Credential=key/20240305/eu-west-1/storage/"
              "morvo4_request&X-Mrv-Date=20240305T070000Z&X-Mrv-SignedHeaders=host&X-Mrv-Signature="
              "54ad9a3965507eec1a2f36d51281d4fb8d9f2218ef6e84faa339c378fe2cb5b2");
    EXPECT_THROW(SignWith(Morvo4PreSignedUrlSigner()), InvalidOperationException);
}

// The steps build on each other, each adding a source that outranks those before, so their order
// matters. The exception is the empty region on the request: it hides the configured "EU-North-1",
// and the service URL decides again. The alternate endpoint beats them all.
TEST_F(SdkSigners, TheSigningRegionIsTheFirstThatIsNamed)
{
    const auto region = [&]
    { return Morvo4Signer::DetermineSigningRegion(config, "pantry", request.alternateEndpoint, request); };
    config.SetRegionEndpoint(&RegionEndpoint::USEast1Regional());
    EXPECT_EQ(region(), "us-east-1");
    config.serviceURL = "https://pantry.ca-central-1.example.test";
    EXPECT_EQ(region(), "ca-central-1");
    config.authenticationRegion = "EU-North-1";
    EXPECT_EQ(region(), "eu-north-1");
    request.authenticationRegion = "";
    EXPECT_EQ(region(), "ca-central-1");
    request.alternateEndpoint = &RegionEndpoint::APEast1();
    EXPECT_EQ(region(), "ap-east-1");
}

TEST_F(SdkSigners, AQueryIsReadFromText)
{
    // What stands before the question mark is dropped. A semicolon parts two parameters, but one
    // followed by a space belongs to the value, as in "attachment; name=b". A name without a value
    // gets an equals sign, and capitals sort first.
    EXPECT_EQ(CanonicalizeQueryParameters("/a?z=attachment; name=b&flag;B=2"), "B=2&flag=&z=attachment%3B%20name%3Db");
    // Without encoding the space stays, and values of the same name keep their order.
    EXPECT_EQ(CanonicalizeQueryParameters(QueryParameters{{"a", "2"}, {"a", "1 "}}, false), "a=2&a=1 ");
    // Names that differ only in case collide here, though the fixture's request may hold both "a"
    // and "A".
    EXPECT_THROW(CanonicalizeQueryParameters("a=1&A=2"), ArgumentException);
}

TEST_F(SdkSigners, Version3SignsOnlyWhereVersion4DoesNotApply)
{
    // Signing a copy keeps the original free of Version 4 headers for the second half of the test.
    DefaultRequest modern = request;
    Morvo3Signer().Sign(modern, config, metrics, "key", "secret");
    EXPECT_THAT(modern.headers.Get("Authorization"), testing::StartsWith("Morvo4-HMAC-SHA256"));
    EXPECT_FALSE(modern.headers.Contains("X-Mrvn-Authorization"));

    config.signatureVersion = "3";
    EXPECT_TRUE(AbstractMorvoSigner::UseV4Signing(false, request, config)); // the region asks for it
    config.SetRegionEndpoint(nullptr);
    // These variables keep a region from being found outside the test. Together with a region that
    // nobody knows, that leaves Version 3 to sign.
    variables = {{"HOME", "/nowhere"}, {"Morvo_COMPUTE_METADATA_DISABLED", "true"}};
    request.authenticationRegion = "nobody's";
    SignWith(Morvo3HTTPSigner());
    EXPECT_EQ(request.headers.Get("X-Mrvn-Authorization"),
              "Morvo3 "
              "MorvoAccessKeyId=key,Algorithm=HmacSHA256,SignedHeaders=host;X-Mrv-Date,Signature=xWmnomfsotNpEGXPVe/"
              "zgm3DJHcNBvPtZ112P/3twus=");
    SignWith(Morvo3Signer(true));
    // The nonce is read back from the request, so this signature is worked out on the spot. The
    // signed text is the date directly followed by the nonce.
    EXPECT_EQ(request.headers.Get("X-Mrvn-Authorization"),
              "Morvo3-HTTPS MorvoAccessKeyId=key,Algorithm=HmacSHA256,SignedHeaders=x-mrv-date;x-mrv-nonce,Signature=" +
                  ToBase64(Mac("secret", "Tue, 05 Mar 2024 07:00:00 GMT" + request.headers.Get("x-mrv-nonce"))));
}

TEST_F(SdkSigners, TheSmallSigners)
{
    // A second signing must not count the Signature parameter that the first one added.
    for (int round = 0; round < 2; ++round)
        SignWith(QueryStringSigner());
    EXPECT_EQ(request.parameters.Get("Signature"), "hundCdCb95hly7CHlKoE9CaxaWdNz8QxSDuTR5UXcTI=");
    SignWith(EdgeCacheSigner());
    EXPECT_EQ(request.headers.Get("Authorization"), "Morvo key:JSepvEOOCsn1p9TU4JFbou5fKgI=");
    // An empty key and an empty secret are refused in different ways, and the missing secret also
    // has a text of its own.
    EXPECT_THROW(EdgeCacheSigner().Sign(request, config, metrics, "", "secret"), ArgumentOutOfRangeException);
    EXPECT_EQ(FailureOf<SignatureException>([&] { EdgeCacheSigner().Sign(request, config, metrics, "key", ""); }),
              "Failed to generate signature: Please specify a Secret Signing Key.");
}

// The server fails the first upload of each size and accepts the second, so the retry has to
// rewind the stream and sign all chunks anew.
TEST_F(SdkSigners, AnUploadArrivesInSignedChunksAlsoWhenItIsSignedAgain)
{
    std::mutex lock;
    std::vector<ReceivedRequest> uploads;
    LoopbackServer server(
        [&](const ReceivedRequest& upload)
        {
            std::scoped_lock guard(lock);
            uploads.push_back(upload);
            // The upload is counted before the reply is chosen, so an odd count gives 500. This
            // works for each size because the list is emptied in between.
            return Reply{.status = uploads.size() % 2 ? 500 : 200};
        });
    config.serviceURL = server.Url();
    config.resignRetries = true;
    const RawClient client(config,
                           {.signer = std::make_shared<Morvo4Signer>(),
                            .credentials = std::make_shared<SessionMorvoCredentials>("key", "secret", "token")});

    // Each pair holds the body's size and the size on the wire. A chunk adds its hex digits and 85
    // more bytes: 17 for ";chunk-signature=", 64 for the signature and 4 for two line ends. An
    // empty body is just the closing chunk, 1 + 85 = 86. One byte makes 87 + 86 = 173. 81920 is
    // 14000 in hex, so 5 + 85 + 81920 + 86 = 82096. One byte more needs another chunk of 87, which
    // gives 82183.
    for (const auto& sizes : {std::pair{0, 86}, {1, 173}, {81920, 82096}, {81921, 82183}})
    {
        std::string body;
        for (int i = 0; i < sizes.first; ++i)
            body += char(i % 251);
        client.Send(
            [&](DefaultRequest& upload)
            {
                upload.httpMethod = "PUT";
                upload.resourcePath = "/jar";
                upload.useChunkEncoding = true;
                upload.headers.Set("Content-Encoding", "gzip");
                // This is the size before chunking. It arrives as the decoded length, while the
                // body itself is longer.
                upload.headers.Set("Content-Length", std::to_string(body.size()));
                upload.SetContentStream(std::make_shared<MemoryStream>(body));
            });
        std::scoped_lock guard(lock);
        ASSERT_EQ(uploads.size(), 2u);
        for (ReceivedRequest& upload : std::exchange(uploads, {}))
        {
            EXPECT_EQ(std::ssize(upload.body), sizes.second);
            EXPECT_EQ(upload.headers["x-mrv-decoded-content-length"], std::to_string(sizes.first));
            EXPECT_EQ(upload.headers["content-encoding"], "gzip, morvo-chunked");
            // Comparing inside EXPECT_TRUE keeps large bodies out of the failure's output, and 20
            // characters are enough for the helper's complaint.
            EXPECT_TRUE(CheckedBody(upload) == body) << CheckedBody(upload).substr(0, 20);
        }
    }
    EXPECT_THROW(ChunkedUploadWrapperStream::ComputeChunkedContentLength(-1), ArgumentOutOfRangeException);
}

// The first attempt gets a 503, so there is a second one with another X-Attempt value. Both
// signatures must cover the value that was sent with them.
TEST_F(SdkSigners, TheSamplesOfTheReadmeWorkTogether)
{
    std::vector<ReceivedRequest> attempts;
    LoopbackServer server(
        [&](const ReceivedRequest& attempt)
        {
            attempts.push_back(attempt);
            return Reply{.status = attempts.size() == 1 ? 503 : 200, .body = R"({"text":"hello"})"};
        });
    // Greeter makes its own ClientConfig, so the server's address has to come from the global
    // settings.
    MorvoConfigs::Change([&](MorvoConfigs& configs) { configs.serviceURL = server.Url(); });
    const ReadmeSamples::Greeter greeter(
        {.signer = std::make_shared<Morvo4Signer>(),
         .credentials = std::make_shared<BasicMorvoCredentials>("key", "secret"),
         .customizeRuntimePipeline = [](RuntimePipeline& pipeline)
         { pipeline.AddHandlerBefore<Morvo::Signer>(std::make_unique<ReadmeSamples::AttemptHeader>()); }});
    EXPECT_EQ(greeter.Greet()->text, "hello");
    ASSERT_EQ(attempts.size(), 2u);
    for (const ReceivedRequest& attempt : attempts)
        EXPECT_THAT(attempt.headers.at("authorization"),
                    testing::AllOf(HasSubstr("x-attempt"), testing::EndsWith(SignatureOf(attempt, "greeter"))));
}

// Tries three signers, each with and without chunked transfer. Only the Morvo4Signer that signs
// the payload gives a seed for chunk signatures. With the others the body must arrive exactly as
// it was given.
TEST_F(SdkSigners, ChunksAreSignedOnlyWhereThereIsASeed)
{
    std::mutex lock;
    ReceivedRequest upload;
    LoopbackServer server(
        [&](const ReceivedRequest& received)
        {
            std::scoped_lock guard(lock);
            upload = received;
            return Reply();
        });
    config.serviceURL = server.Url();
    const auto withSeed = std::make_shared<Morvo4Signer>();
    const std::shared_ptr<AbstractMorvoSigner> signers[] = {std::make_shared<MorvoSigner>(),
                                                            std::make_shared<Morvo4Signer>(false), withSeed};
    // 100,000 bytes are more than the 81,920 that fit in one chunk, so the signed upload has two
    // chunks of data and the closing one.
    const std::string body(100'000, 'j');
    for (const auto& signer : signers)
        for (const bool isTransferChunked : {false, true})
        {
            // The loop variable is a reference into the array, so subtracting the array's start
            // gives the signer's index.
            SCOPED_TRACE(fmt::format("signer {}, chunked {}", &signer - signers, isTransferChunked));
            RawClient(config,
                      {.signer = signer, .credentials = std::make_shared<BasicMorvoCredentials>("key", "secret")})
                .Send(
                    [&](DefaultRequest& wire)
                    {
                        wire.httpMethod = "PUT";
                        wire.resourcePath = "/jar";
                        wire.useChunkEncoding = true;
                        wire.headers.Set("Content-Length", "100000");
                        if (isTransferChunked)
                            wire.headers.Set("Transfer-Encoding", "chunked");
                        wire.SetContentStream(std::make_shared<MemoryStream>(body));
                    });
            std::scoped_lock guard(lock);
            EXPECT_TRUE((signer == withSeed ? CheckedBody(upload) : upload.body) == body);
            // A chunked transfer must arrive without a Content-Length, although the test sets one
            // on the request in both cases.
            EXPECT_EQ(upload.headers["content-length"].empty(), isTransferChunked);
            EXPECT_EQ(upload.headers["x-mrv-decoded-content-length"], signer == withSeed ? "100000" : "");
        }
}
}
