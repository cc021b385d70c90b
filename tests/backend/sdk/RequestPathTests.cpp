#include "backend/ScriptedService.h"
#include "backend/sdk/ErrorAnswer.h"

#include <gtest/gtest.h>
#include <zlib.h>

using namespace std::chrono_literals;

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
        EXPECT_EQ(service.requests.empty() ? "" : service.requests[0].url, address);
    }
    ScriptedService nameless({Answer(200)});
    nameless.config.appId.reset();
    EXPECT_EQ(nameless.Failure(), "No AppId configured");
    EXPECT_THROW(nameless.config.SetTimeout(0ms), std::out_of_range);
    EXPECT_THROW(nameless.config.SetTimeout(2147483648ms), std::out_of_range);
    EXPECT_NO_THROW(nameless.config.SetTimeout(-1ms));
}

TEST(RequestPath, TheTokenStaysWithItsHost)
{
    const struct
    {
        const char* target;
        std::string method; // of the second request; empty when there is none
        int status = 307;
    } cases[] = {
        {"/elsewhere", "POST"},
        {"https://home.invalid:443/elsewhere", "POST"},
        {"/elsewhere", "GET", 302},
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
        ASSERT_EQ(service.requests.size(), method.empty() ? 1 : 2);
        EXPECT_EQ(service.requests.back().method, method.empty() ? "POST" : method);
    }
}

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
        MorvoConfigs::Change([&](MorvoConfigs& configs) { configs.labelConfig = label; });
        service.Call();
        EXPECT_EQ(service.requests.back().headers.Get("X-Config-Label"), label);
    }
    MorvoConfigs::Change([](MorvoConfigs& configs) { configs.labelConfig.clear(); });
}

TEST(RequestPath, SecretsStayOutOfTexts)
{
    const std::string body = R"({"account":{"uid":"u1", "token" : "s3\"cret","loginID":"h4sh"},"Token":"s3)";
    EXPECT_EQ(LoggableBody(body), R"({"account":{"uid":"u1", "token" : "***","loginID":"***"},"Token":"***)");

    // Only the checksum is wrong, so the failure's text would quote a whole login answer.
    const std::string whole = R"({"token":"s3cret"})";
    ScriptedService service({Answer(200, whole, {{"Content-Length", "18"}, {"x-mrv-crc32", "1"}})});
    const std::string failure = service.Failure();
    EXPECT_NE(failure.find("CRC value returned"), failure.npos);
    EXPECT_EQ(failure.find("s3cret"), failure.npos);

    const auto crc = crc32(0, reinterpret_cast<const Bytef*>(whole.data()), uInt(whole.size()));
    service.answers = {Answer(200, whole, {{"Content-Length", "18"}, {"x-mrv-crc32", std::to_string(crc)}})};
    EXPECT_EQ(service.Failure(), "");
}

TEST(RequestPath, AListenerHearsOfFailuresAndMaySwallowThem)
{
    ScriptedService service({Answer(400)});
    std::string heard;
    service.config.onException = [&](const std::exception& failure)
    {
        heard = failure.what();
        return false;
    };
    EXPECT_EQ(service.Call().httpStatusCode, 0);
    EXPECT_EQ(heard, "The service returned an error. See inner exception for details.");
}

TEST(RequestPath, EveryRefusalSaysWhatItCan)
{
    const struct
    {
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
        {Answer(404, "nonsense"), "", "The service returned an error with HTTP Body: nonsense", ""},
    };
    for (const auto& [answer, code, message, requestId] : cases)
    {
        SCOPED_TRACE(answer.body);
        const ErrorResponse error = ReadErrorAnswer(answer);
        EXPECT_EQ(error.code, code);
        EXPECT_EQ(error.message, message);
        EXPECT_EQ(error.requestId, requestId);
        EXPECT_EQ(error.statusCode, answer.status);
    }
    EXPECT_STREQ(MorvoServiceException({ErrorType::Unknown, "InternalFailure", {}, "", 500}).what(),
                 "Error making request with Error Code InternalFailure and Http Status Code InternalServerError. No "
                 "further error information was returned by the service.");
    EXPECT_STREQ(MorvoUnmarshallingException("r1", "", 200).what(),
                 "Error unmarshalling response back from Morvo. Request ID: r1, HTTP Status Code: 200 OK");
}
