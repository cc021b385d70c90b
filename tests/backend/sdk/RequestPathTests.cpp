/*
 * Follows a request from the settings to the wire and its answer back to the caller, mostly
 * through a ScriptedService. That service plays a list of answers, repeats the last one as long as
 * it is asked, and records the requests it gets. Its Failure makes a call and returns the
 * failure's text, or an empty text on success. The settings in MorvoConfigs are shared by the
 * whole process, so a test that changes them puts them back.
 */
#include "backend/ScriptedService.h"
#include "backend/sdk/transform/JsonErrorResponseUnmarshaller.h"
#include "backend/sdk/util/log/LoggableBody.h"

#include <gtest/gtest.h>
#include <zlib.h>

using namespace std::chrono_literals;

// A service URL wins over a server version. Without a URL the host is the version followed by the
// base domain, so "abc1-0-0.prod" and ".example.invalid" give "abc1-0-0.prod.example.invalid". An
// empty version counts as a missing one.
TEST(RequestPath, TheAddressComesFromTheSettings)
{
    const struct
    {
        std::optional<std::string> url, version;
        std::string address, mistake;
    } cases[] = {
        {"http://127.0.0.1:1/", "abc1-0-0.prod", "http://127.0.0.1:1/quillstone/doActions", ""},
        {{}, "abc1-0-0.prod", "https://abc1-0-0.prod.example.invalid/quillstone/doActions", ""},
        {{}, "", "", "No ServerVersion or ServiceURL configured"},
        {{}, {}, "", "No ServerVersion or ServiceURL configured"},
    };
    for (const auto& [url, version, address, mistake] : cases)
    {
        ScriptedService service({Answer(200)});
        service.config.serviceURL = url;
        service.config.serverVersion = version;
        service.config.baseDomain = ".example.invalid";
        EXPECT_EQ(service.Failure(), mistake);
        // A call that fails on its settings must not send anything, so its expected address is
        // empty.
        EXPECT_EQ(service.requests.empty() ? "" : service.requests[0].url, address);
    }
    ScriptedService nameless({Answer(200)});
    nameless.config.appId.reset();
    EXPECT_EQ(nameless.Failure(), "No AppId configured");
    EXPECT_THROW(nameless.config.SetTimeout(0ms), Morvo::ArgumentOutOfRangeException);
    // 2147483648 is one more than the largest signed 32-bit number. Zero is refused too, yet -1 is
    // accepted although it is negative.
    EXPECT_THROW(nameless.config.SetTimeout(2147483648ms), Morvo::ArgumentOutOfRangeException);
    EXPECT_NO_THROW(nameless.config.SetTimeout(-1ms));
}

// A redirect is followed when scheme, host and port all stay the same, and then it is sent as a
// POST again. Port 443 written out equals the default port of https, while 444 or plain http make
// it another place. "//thief.invalid" keeps the scheme but names another host.
TEST(RequestPath, TheTokenStaysWithItsHost)
{
    const struct
    {
        const char* target;
        std::string method; // of the second request; empty when there is none
        // Rows that give no status use 307, so they differ in the target alone.
        int status = 307;
    } cases[] = {
        {"/elsewhere", "POST"},
        {"https://home.invalid:443/elsewhere", "POST"},
        {"/elsewhere", "POST", 308},
        {"/elsewhere", "", 301}, // a GET that succeeds there would pass for the action's success
        {"/elsewhere", "", 302},
        {"/elsewhere", "", 303},
        {"https://thief.invalid/elsewhere", ""},
        {"http://home.invalid/elsewhere", ""},
        {"https://home.invalid:444/elsewhere", ""},
        {"//thief.invalid", ""},
    };
    for (const auto& [target, method, status] : cases)
    {
        SCOPED_TRACE(target);
        ScriptedService service({Answer(status, "", {{"Location", target}}), Answer(200)});
        service.config.serviceURL = "https://home.invalid";
        service.config.authToken = "secret";
        const std::string failure = service.Failure();
        EXPECT_EQ(failure.empty(), !method.empty());
        // The scripted 200 is reached only by following the redirect. Otherwise the 307 or its
        // like is the one answer, and the call fails after one request.
        ASSERT_EQ(service.requests.size(), method.empty() ? 1 : 2);
        EXPECT_EQ(service.requests.back().method, method.empty() ? "POST" : method);
    }
}

// The line break in the user id would end the X-Uid header and start a second one, so the call has
// to fail before a request goes out.
TEST(RequestPath, AHeaderCantBeForged)
{
    ScriptedService service({Answer(200)});
    service.config.userId = "me\r\nX-Token: stolen";
    EXPECT_EQ(service.Failure(), "The header X-Uid can't hold control characters");
    EXPECT_TRUE(service.requests.empty());
}

TEST(RequestPath, TheLabelIsReadForEachRequest)
{
    ScriptedService service({Answer(200)});
    for (const char* label : {"", "blue", "green"})
    {
        // The same service is used for all three labels, so a label remembered from an earlier
        // call would show up here.
        MorvoConfigs::Change([&](MorvoConfigs& configs) { configs.labelConfig = label; });
        service.Call();
        EXPECT_EQ(service.requests.back().headers.Get("X-Config-Label"), label);
    }
    MorvoConfigs::Change([](MorvoConfigs& configs) { configs.labelConfig.clear(); });
}

TEST(RequestPath, SecretsStayOutOfTexts)
{
    // Each pair holds a body and the text that may be shown for it. Names match in any case and
    // inside nested objects, also in JSON that is itself quoted in a string, where the escaped
    // quotes must not end the value early. A value that is cut off is masked up to the end. A
    // null, an empty element and the word "token" inside a message stay as they are, and so does
    // the markup around a masked value.
    const std::pair<const char*, const char*> bodies[] = {
        {R"({"account":{"uid":"u1", "token" : "s3\"cret\\","loginID":"h4sh"},"Token":"s3)",
         R"({"account":{"uid":"u1", "token" : "***","loginID":"***"},"Token":"***)"},
        {R"({"result":"{\"token\":\"s3\\\"cret\\\\\",\"gold\":\"7\"}"})",
         R"({"result":"{\"token\":\"***\",\"gold\":\"7\"}"})"},
        {R"({"message":"bad token","token":null,"Credential":{"SecretAccessKey":"s3"}})",
         R"({"message":"bad token","token":null,"Credential":{"SecretAccessKey":"***"}})"},
        {"<a><SessionToken>s3</SessionToken><b>1</b><Token/><x:Secret n='1'><![CDATA[</s3]]></x:Secret><Password>s3",
         "<a><SessionToken>***</SessionToken><b>1</b><Token/><x:Secret n='1'>***</x:Secret><Password>***"},
        {R"(<a token="s'3" id="7" password = 's"3'/>)", R"(<a token="***" id="7" password = '***'/>)"},
        {"Action=Join&WebIdentityToken=s3%20&Role=cook", "Action=Join&WebIdentityToken=***&Role=cook"},
    };
    for (const auto& [body, shown] : bodies)
        EXPECT_EQ(Morvo::LoggableBody(body), shown);

    // Only the checksum is wrong, so the failure's text would quote a whole login answer.
    const std::string whole = R"({"token":"s3cret"})";
    // The body is 18 bytes long, so the length agrees and the checksum "1" is what fails.
    ScriptedService service({Answer(200, whole, {{"Content-Length", "18"}, {"x-mrv-crc32", "1"}})});
    const auto tellsOfTheChecksum =
        testing::ResultOf(&Morvo::FailureText, testing::AllOf(testing::HasSubstr("CRC value returned"),
                                                              testing::Not(testing::HasSubstr("s3cret"))));
    EXPECT_THAT([&] { service.Call(); }, testing::Throws<MorvoUnmarshallingException>(tellsOfTheChecksum));

    // The right checksum is worked out over the same bytes. The same answer passing with it shows
    // that the failure above came from the checksum and not from the body.
    const auto crc = crc32(0, reinterpret_cast<const Bytef*>(whole.data()), uInt(whole.size()));
    service.answers = {Answer(200, whole, {{"Content-Length", "18"}, {"x-mrv-crc32", std::to_string(crc)}})};
    EXPECT_EQ(service.Failure(), "");
}

// With shouldRethrow set to false the caller gets an answer instead of an exception. Its status is
// 0, not the 400 that the service sent. Once the listener is removed, the same refusal is thrown
// again.
TEST(RequestPath, AListenerHearsOfFailuresAndMaySwallowThem)
{
    ScriptedService service({Answer(400)});
    std::string heard;
    const Quillstone::MorvoQuillstoneClient client(service.config);
    const auto listener = MorvoConfigs::ExceptionEventHandler().Add(
        [&](const auto&, Morvo::WebServiceExceptionEventArgs& args)
        {
            heard = args.exception.what();
            args.shouldRethrow = false;
        });
    EXPECT_EQ(client.DoActions({}).httpStatusCode, 0);
    MorvoConfigs::ExceptionEventHandler().Remove(listener);
    EXPECT_THROW(client.DoActions({}), MorvoServiceException);
    EXPECT_EQ(heard, "The service returned an error. See inner exception for details.");
}

TEST(RequestPath, EveryRefusalSaysWhatItCan)
{
    const struct
    {
        // Bodies that are cut off still give the code that was read before the cut. A message that
        // is an object, such as {"en":"no"}, doesn't count as one. An HTML page or a document with
        // an entity declaration gives neither code nor message, and the entity is not expanded.
        HttpResponse answer;
        std::string code, message, requestId;
    } cases[] = {
        {Answer(400, R"({"__type":"game.api#BadRequest","message":"no"})", {{"x-mrvn-RequestId", "r1"}}), "BadRequest",
         "no", "r1"},
        {Answer(400, R"({"__type":"A","message":"no"})", {{"x-mrvn-error-message", "really no"}}), "A", "really no",
         ""},
        {Answer(400, R"({"details":[{"statusCode":7}]})"), "7",
         R"(The service returned an error with Error Code 7 and HTTP Body: {"details":[{"statusCode":7}]})", ""},
        {Answer(400, "", {{"x-mrvn-ErrorType", "NotFound:http://x"}}), "NotFound",
         "The service returned an error with Error Code NotFound.", ""},
        {Answer(400, R"({"message":{"en":"no"},"code":"Forbidden","message":"no)"), "Forbidden",
         "The service returned an error with Error Code Forbidden and HTTP Body: "
         R"({"message":{"en":"no"},"code":"Forbidden","message":"no)",
         ""},
        {Answer(502, " <html><h1>Bad gateway</h1></html>", {{"x-mrvn-RequestId", "r1"}}), "",
         "The service returned an error. See inner exception for details.", ""},
        {Answer(403,
                "<R><Error><Type>sender</Type><Code>C</Code><Message>M</Message></Error><RequestId>9</RequestId></R>"),
         "C", "M", "9"},
        {Answer(403,
                R"(<?xml version="1.0"?><Error lang="en"><Code a="b">C</Code><Message>x &lt; y</Message></Error>)"),
         "C", "x < y", ""},
        {Answer(403, "<Error><Code>C</Code><Message>cut o"), "C",
         "The service returned an error with Error Code C and HTTP Body: ", ""},
        {Answer(403, R"(<!DOCTYPE e [<!ENTITY x SYSTEM "/etc/passwd">]><Error><Code>&x;</Code></Error>)"), "",
         "The service returned an error. See inner exception for details.", ""},
        {Answer(404, "nonsense"), "", "The service returned an error with HTTP Body: nonsense", ""},
    };
    for (const auto& [answer, code, message, requestId] : cases)
    {
        SCOPED_TRACE(answer.body);
        // The context gets both the opened body and the data it came from, since headers and
        // status count as much as the body does.
        const auto data = std::make_shared<Morvo::WebResponseData>(answer);
        Morvo::JsonUnmarshallerContext context(data->OpenResponse(), false, data, true);
        const auto error = Morvo::JsonErrorResponseUnmarshaller::Unmarshall(context);
        EXPECT_EQ(error.code, code);
        EXPECT_EQ(error.message, message);
        EXPECT_EQ(error.requestId, requestId);
    }
    // An empty message is replaced by a text that names the code and the status, where 500 is
    // written as InternalServerError.
    EXPECT_STREQ(MorvoServiceException(Morvo::ErrorResponse{{}, "InternalFailure", {}, "", 500}).what(),
                 "Error making request with Error Code InternalFailure and Http Status Code InternalServerError. No "
                 "further error information was returned by the service.");
    EXPECT_STREQ(MorvoUnmarshallingException({.requestId = "r1", .statusCode = 200}).what(),
                 "Error unmarshalling response back from Morvo. Request ID: r1, HTTP Status Code: 200 OK");
}
