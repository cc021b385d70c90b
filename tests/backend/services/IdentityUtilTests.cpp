/*
 * Pins down the identity helpers and the exact form of the user id client's requests. The helper
 * tests are plain calls with fixed expectations, while the last test sends calls through a
 * scripted service that records each request, then compares path and body as one string. That
 * service is then given a refusal, to show which exception type each call makes of the same error
 * code.
 */
#include "backend/ScriptedService.h"
#include "backend/services/identity/CryptographyUtil.h"
#include "backend/services/identity/MorvoUserIDClient.h"
#include "backend/services/identity/MorvoUtil.h"
#include "backend/services/identity/UserIDUtil.h"

#include <gtest/gtest.h>

TEST(IdentityUtil, EmailAddresses)
{
    // Quotes allow spaces, escaped quotes and folded lines in the local part, but an unescaped
    // inner quote ends it: "a"b" fails. One trailing dot on the domain is accepted, two are not.
    // The 100,000 character entries require the check to cope with very long input, both when it
    // matches and when only the last character spoils it.
    const std::pair<std::string, bool> cases[] = {
        {" ann.lee+news@Example.COM ", true},
        {"\"a b\\\"c\"@example.com", true},
        {"\"a\r\n b\"@example.com", true},
        {"a@1.example.com.", true},
        {"a@b.c", true},
        {"jürgen@exämple.de", true},
        {"", false},
        {" ", false},
        {"@example.com", false},
        {"a@example", false},
        {"a..b@example.com", false},
        {".a@example.com", false},
        {"a b@example.com", false},
        {"a@b@example.com", false},
        {"\"a\"b\"@example.com", false},
        {"\"a\\\"@example.com", false},
        {"a@-example.com", false},
        {"a@example-.com", false},
        {"a@example.com1", false},
        {"a@example.com..", false},
        {"a\xff@example.com", false},
        {std::string(100'000, 'a') + "@" + std::string(100'000, 'b') + "!", false},
        {std::string(100'000, 'a') + "@" + std::string(100'000, 'b') + ".com", true},
    };
    // The message is cut to 50 characters so that a failure on the huge addresses stays readable.
    for (const auto& [address, valid] : cases)
        EXPECT_EQ(UserIDUtil::IsValidEmail(address), valid) << address.substr(0, 50);
}

TEST(IdentityUtil, Digests)
{
    EXPECT_EQ(CryptographyUtil::SHA1Hash(""), "da39a3ee5e6b4b0d3255bfef95601890afd80709");
    EXPECT_EQ(CryptographyUtil::MD5Hash("abc"), "900150983cd24fb0d6963f7d28e17f72");
    // A SHA-1 digest has 20 bytes, written as two hex digits each, which gives 40 characters.
    EXPECT_EQ(CryptographyUtil::GenerateRandomSha1Hash().size(), 40);
    EXPECT_NE(CryptographyUtil::GenerateRandomSha1Hash(), CryptographyUtil::GenerateRandomSha1Hash());
}

TEST(IdentityUtil, LoginTypes)
{
    EXPECT_EQ(UserIDUtil::LoginTypeFromServerString("HashIDFA"), LoginType::HashIDFA);
    // Server names are matched with their exact case; an unknown one gives None instead of an
    // exception.
    EXPECT_EQ(UserIDUtil::LoginTypeFromServerString("hashidfa"), LoginType::None);
    EXPECT_EQ(UserIDUtil::CredentialsLoginTypeFromLoginType(LoginType::Email), LoginTypeId("Email"));
    EXPECT_EQ(UserIDUtil::CredentialsLoginTypeFromLoginType(LoginType::None), std::nullopt);
    EXPECT_EQ(LoginTypeId("Phone").Text(), "Phone");
}

TEST(IdentityUtil, HowACallEnded)
{
    MorvoWebServiceResponse missing;
    missing.httpStatusCode = 404;
    const HttpRequestException noConnection("no route");
    // The call's name comes first, and a bracketed part follows only when there is a response or
    // an exception to tell about.
    EXPECT_EQ(MorvoUtil::FormatMorvoRequestResponse("Call", nullptr, nullptr), "Call");
    EXPECT_EQ(MorvoUtil::FormatMorvoRequestResponse("Call", &missing, nullptr), "Call [404 NotFound]");
    EXPECT_EQ(MorvoUtil::FormatMorvoRequestResponse("Call", nullptr, &noConnection),
              "Call [Error: HttpRequestException: no route]");
    EXPECT_TRUE(MorvoUtil::IsExceptionRelatedToInternetConnectivity(noConnection));
    // A service exception means that an answer did arrive, so it must not be taken for a lost
    // connection.
    EXPECT_FALSE(MorvoUtil::IsExceptionRelatedToInternetConnectivity(MorvoServiceException(Morvo::ErrorResponse{})));
    EXPECT_FALSE(MorvoUtil::IsHttpStatusCode2xx(missing));
}

TEST(UserIDClient, RequestsOnTheWire)
{
    using namespace UserIdentity;
    // This one answer has to serve all the calls up to the refusal further down.
    ScriptedService service({Answer(200, "{}")});
    service.config.serviceVersion = MorvoUserIDConfig().serviceVersion;
    const MorvoUserIDClient client(service.config);
    const auto sent = [&](const auto& call)
    {
        // The call has to finish first, otherwise the latest recorded request could be missing or
        // belong to an earlier call.
        call.Result();
        const HttpRequest& request = service.requests.back();
        EXPECT_EQ(request.method, "POST");
        EXPECT_EQ(request.headers.Get("x-mrv-api-version"), "2020-10-10");
        // Cutting off the service URL leaves the path. A call without a body therefore ends in the
        // separating space, as in "/userid/logout ".
        return request.url.substr(service.config.serviceURL->size()) + " " + request.body;
    };

    // The credential's first field is empty and is left out of the JSON, not sent as null.
    EXPECT_EQ(sent(client.LoginAsync({false, {{{}, "h", LoginTypeId("HashRandom")}}})),
              R"(/userid/login {"createIfNeeded":false,"credentials":[{"loginID":"h","loginTypeID":"HashRandom"}]})");
    EXPECT_EQ(sent(client.LoginAsync({true, {}})), R"(/userid/login {"createIfNeeded":true})");
    EXPECT_EQ(sent(client.LogoutAsync()), "/userid/logout ");
    EXPECT_EQ(sent(client.CheckLoginTypeAsync()), "/userid/getLogin ");
    EXPECT_EQ(sent(client.GetSupportCodeAsync()), "/userid/supportCode/get ");
    EXPECT_EQ(sent(client.ChangePasswordAsync({"old", "a@b.c", "new"})),
              R"(/userid/email/password/change {"currentCredential":"old","email":"a@b.c","newCredential":"new"})");
    EXPECT_EQ(sent(client.RequestLinkEmailAsync({"game", "c", "a@b.c", {}})),
              R"(/userid/email/link/start {"appName":"game","credential":"c","email":"a@b.c"})");
    EXPECT_EQ(sent(client.ResetPasswordRequestAsync({"game", "a@b.c", "us@b.c"})),
              R"(/userid/email/password/reset/request {"appName":"game","email":"a@b.c","sendFrom":"us@b.c"})");
    EXPECT_EQ(sent(client.LinkFacebookAccountAsync({"t", 7})),
              R"(/userid/facebook/link {"facebookAccessToken":"t","facebookID":7})");

    service.answers = {Answer(400, R"({"code":"Unauthorized"})")};
    // The same code becomes a special type here but only the general exception for the logout
    // below.
    EXPECT_THROW(client.GetSupportCodeAsync().Result(), UnauthorizedException);
    try
    {
        client.LogoutAsync().Result();
        FAIL();
    }
    catch (const MorvoUserIDException& failure)
    {
        // A catch by base type would also accept a derived exception, so the name is compared to
        // prove the exact type.
        EXPECT_EQ(FailureName(failure), "UserIdentity::MorvoUserIDException");
        EXPECT_EQ(failure.errorCode, "Unauthorized");
    }
}
