/*
 * Tests the Quillstone client at two levels. The fixture's tests talk to a local backend that can
 * spoil, refuse, delay or replace its answers, and then look at the requests it received. The
 * plain tests use a scripted service to feed in chosen bodies and error codes. Together they cover
 * the request format, repeated sending, timeouts, cancellation, parsing and the choice of
 * exception type.
 */
#include "backend/services/MorvoQuillstoneClient.h"

#include "backend/BackendTest.h"
#include "backend/ScriptedService.h"

using namespace Quillstone;
using namespace std::chrono_literals;

namespace
{
class QuillstoneTest : public BackendTest
{
protected:
    // GoogleTest builds a new fixture for each test, so every test here starts logged in.
    QuillstoneTest() { LogIn(); }

    static DoActionsRequest Action(int index)
    {
        // The index becomes the deduplication id, so actions with different indexes count as
        // different ones, and a repeated index marks the same action.
        return {"SetGoldAction", "2024-03-05T07:08:09.010Z", std::to_string(index), {R"({"amount":5})"}, "12"};
    }
};
}

TEST_F(QuillstoneTest, AnActionOnTheWire)
{
    // The answer must read the same whether or not the backend compresses it.
    for (const bool brotli : {false, true})
    {
        backend.usesBrotli = brotli;
        const DoActionsResponse answer = Wait(MorvoQuillstoneClient().DoActionsAsync(Action(0)));
        // An assertion that ends the test, because the next lines index into the results.
        ASSERT_EQ(answer.results.size(), 1);
        EXPECT_EQ(answer.results[0]->result, "{}");
        EXPECT_EQ(answer.results[0]->seed, "7");
        EXPECT_EQ(answer.httpStatusCode, 200);
    }

    const ReceivedRequest request = backend.Requests().back();
    EXPECT_EQ(request.method, "POST");
    EXPECT_EQ(request.path, "/quillstone/doActions");
    // The input is itself JSON text and travels as a string, hence the escaped quotes. The version
    // is text too, not a number.
    EXPECT_EQ(request.body, R"({"action":"SetGoldAction","creationTimestamp":"2024-03-05T07:08:09.010Z",)"
                            R"("deduplicationId":"0","inputs":["{\"amount\":5}"],"version":"12"})");
    const std::map<std::string, std::string> headers{{"x-app", "fenwoble"},
                                                     {"x-uid", "player-1"},
                                                     {"x-token", "token-1"},
                                                     {"x-mrv-api-version", "2021-01-15"},
                                                     {"content-type", "application/json"},
                                                     {"accept-encoding", "br"}};
    for (const auto& [name, value] : headers)
        EXPECT_EQ(request.headers.at(name), value) << name;
    EXPECT_THAT(request.headers.at("user-agent"), testing::StartsWith("morvo-sdk-cpp-std/1.0.5.0 "));
    EXPECT_THAT(request.headers.at("user-agent"), testing::EndsWith(" ClientAsync"));
    // The token travels in x-token, so no authorization header may appear beside it.
    EXPECT_FALSE(request.headers.contains("expect"));
    EXPECT_FALSE(request.headers.contains("authorization"));
}

TEST_F(QuillstoneTest, WhatIsSentAgainCountsOnce)
{
    MorvoQuillstoneConfig config;
    // Replaces the pause between attempts with nothing, so the retries below follow at once.
    config.wait = [](auto, auto) {};
    const MorvoQuillstoneClient client(config);
    backend.usesBrotli = true;
    // Three bad answers are lined up for the first action: one cut off on the connection, one with
    // a broken body and one refusal. Each must lead to another attempt.
    backend.Spoil([](Reply& answer) { answer.cutAfter = answer.body.size() + 40; });
    backend.Spoil([](Reply& answer) { answer.body.resize(answer.body.size() / 2); }); // half a Brotli stream
    backend.Refuse(503, "InternalFailure");
    client.DoActions(Action(0));
    client.DoActions(Action(1));
    // The first action takes three spoiled attempts and a good one, the second takes one, which
    // makes five requests. The backend still counts two actions, because the repeats carry the
    // same deduplication id.
    EXPECT_EQ(backend.Bodies("/quillstone/doActions").size(), 5);
    ASSERT_EQ(backend.Actions().size(), 2);
    EXPECT_EQ(backend.Actions()[1]["deduplicationId"], "1");
}

TEST_F(QuillstoneTest, ASilentServerHoldsNobody)
{
    MorvoQuillstoneConfig config;
    // Without retries a single timeout of 50 ms ends the call.
    config.maxErrorRetry = 0;
    config.SetTimeout(50ms);
    backend.Spoil([](Reply& answer) { answer.delay = 10s; });
    EXPECT_THROW(MorvoQuillstoneClient(config).DoActions(Action(0)), HttpRequestException);

    // Stopping ends a call at once, whether it waits for the answer or for its next attempt.
    for (const auto& spoil : {+[](Reply& answer) { answer.delay = 10s; }, +[](Reply& answer) { answer.status = 503; }})
    {
        backend.Spoil(spoil);
        // Taken before the call starts, so that the wait below ends with this call's request and
        // not with an earlier one.
        const std::size_t before = backend.Requests().size();
        std::stop_source stop;
        const auto call = MorvoQuillstoneClient().DoActionsAsync(Action(0), stop.get_token());
        PumpUntil([&] { return backend.Requests().size() > before; });
        // Gives the 503 time to reach the client, so that in the second round the stop comes while
        // it waits for its next attempt.
        std::this_thread::sleep_for(20ms);
        const auto start = std::chrono::steady_clock::now();
        stop.request_stop();
        EXPECT_THROW(Wait(call), TaskCancelled);
        // The bound is far below the 10 s delay, so simply waiting for the answer can't pass.
        EXPECT_LT(std::chrono::steady_clock::now() - start, 200ms);
    }

    backend.Stop();
    // With nobody listening the failure has the same type as a timeout; once the backend is back,
    // a new client works again.
    EXPECT_THROW(MorvoQuillstoneClient(config).DoActions(Action(0)), HttpRequestException);
    backend.Start();
    EXPECT_NO_THROW(MorvoQuillstoneClient().DoActions(Action(0)));
}

TEST(QuillstoneClient, AnswersOfAnyShape)
{
    // Unknown fields are skipped, a null entry still counts, and the field name matches in another
    // case. A missing list or an empty body means no results. Cut off JSON, a wrong type, invalid
    // UTF-8 or text after the end must raise an exception and not yield a partial answer.
    const struct
    {
        const char* body;
        int results; // -1: it can't be read
    } cases[] = {
        {R"({"results":[{"result":"{}","seed":7,"x":[1]}, null], "news":{"results":[1]}})", 2},
        {R"({"results":null})", 0},
        {R"({"Results":[{}]})", 1},
        {"{}", 0},
        {"", 0},
        {R"({"results":[{"result":"{}"}])", -1},
        {R"({"results":{"result":"{}"}})", -1},
        {R"({"results":[{"result":{"a":1}}]})", -1},
        {"[]", -1},
        {"\xff", -1},
        {R"({"results":[]} and more)", -1},
    };
    for (const auto& [body, results] : cases)
    {
        SCOPED_TRACE(body);
        ScriptedService service({Answer(200, body)});
        if (results < 0)
            EXPECT_THROW(service.Call(), MorvoUnmarshallingException);
        else
            EXPECT_EQ(service.Call().results.size(), results);
    }
    // This is well-formed JSON nested 20,000 arrays deep inside a field the answer doesn't use. It
    // must end in an ordinary exception, not exhaust the stack.
    ScriptedService abyss(
        {Answer(200, R"({"a":)" + std::string(20'000, '[') + std::string(20'000, ']') + R"(,"b":1})")});
    EXPECT_THROW(abyss.Call(), MorvoUnmarshallingException);
    ScriptedService service({Answer(200, cases[0].body)});
    // The seed was sent as the number 7 and is read as text.
    EXPECT_EQ(service.Call().results[0]->seed, "7");
}

TEST(QuillstoneClient, RefusalsHaveTheirKind)
{
    // Returns an empty name when nothing is thrown, which matches no expected entry and so fails
    // the comparison.
    const auto nameOf = [](const auto& call) -> std::string
    {
        try
        {
            call();
            return "";
        }
        catch (const MorvoQuillstoneException& failure)
        {
            EXPECT_EQ(failure.statusCode, 400);
            return FailureName(failure);
        }
    };
    // Each operation knows its own set of codes: one that is special to DoActions may be general
    // for AdminDoActions. Codes are compared with exact case, so "notfound" gets the general type.
    const struct
    {
        const char *code, *doActions, *adminDoActions;
    } cases[] = {
        {"Unauthorized", "Quillstone::UnauthorizedException", "Quillstone::MorvoQuillstoneException"},
        {"SessionExpired", "Quillstone::MorvoQuillstoneException", "Quillstone::SessionExpiredException"},
        {"NotFound", "Quillstone::NotFoundException", "Quillstone::NotFoundException"},
        {"notfound", "Quillstone::MorvoQuillstoneException", "Quillstone::MorvoQuillstoneException"},
    };
    for (const auto& [code, doActions, adminDoActions] : cases)
    {
        // Doubled braces are literal ones for fmt, so the body becomes {"code":"NotFound"}, for
        // example.
        ScriptedService service({Answer(400, fmt::format(R"({{"code":"{}"}})", code))});
        const MorvoQuillstoneClient client(service.config);
        EXPECT_EQ(nameOf([&] { client.DoActions({}); }), doActions);
        EXPECT_EQ(nameOf([&] { client.AdminDoActionsAsync({}).Result(); }), adminDoActions);
    }
}

TEST_F(QuillstoneTest, AToolMayNameItsOwnApplicationAndWaitForEachAnswer)
{
    const MorvoQuillstoneClient state("7", "tool");
    const UserIdentity::MorvoUserIDClient identity("7", "tool");
    EXPECT_EQ(state.Metadata().serviceId + " " + identity.Metadata().serviceId, "quillstone userid");
    EXPECT_EQ(identity.Config().serverVersion, "7");

    backend.AnswerInstead({200, R"({"version":"13"})"});
    EXPECT_EQ(state.UploadModule({"// Grüße", {}}).version, "13");
    // The text outside ASCII arrives unchanged, and the empty second field is left out.
    EXPECT_EQ(backend.Bodies("/quillstone/uploadModule").at(0).dump(), R"({"content":"// Grüße"})");
    EXPECT_EQ(identity.GetSupportCode().supportCode, "CODE-player-1");
    EXPECT_EQ(backend.Requests().back().headers.at("x-app"), "tool");
    // The call fails, yet its request did reach the backend, so the body can be checked below.
    EXPECT_THROW(identity.LinkFacebookAccount({"token", 5}), UserIdentity::MorvoUserIDException);
    EXPECT_EQ(backend.Bodies("/userid/facebook/link").at(0).dump(),
              R"({"facebookAccessToken":"token","facebookID":5})");
}
