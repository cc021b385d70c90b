/*
 * Measures retries by the requests that a ScriptedService receives and the waits it records. The
 * tests cover which answers are worth another try, how waits grow, how a budget shared by calls
 * limits them, and how a wrong clock is corrected. Counts add up over the calls to one service
 * unless a test clears them.
 */
#include "backend/ScriptedService.h"
#include "backend/sdk/runtime/CorrectClockSkew.h"

#include <gtest/gtest.h>

using namespace std::chrono_literals;

TEST(Retry, WhatIsTriedAgain)
{
    // The attempts include the first one, so 5 means four retries. For a 400 the code in the body
    // decides, in any case of letters, and 421 gets a single retry. A 200 whose body can't be read
    // is treated as a failed attempt.
    const struct
    {
        HttpResponse answer;
        int attempts;
    } cases[] = {
        {Answer(0), 5}, // no connection
        {Answer(503), 5},
        {Answer(501), 1},
        {Answer(400, R"({"__type":"BadRequest"})"), 1},
        {Answer(400, R"({"__type":"ThrottlingException"})"), 5},
        {Answer(400, R"({"__type":"slowdown"})"), 5},
        {Answer(400, R"({"code":"RequestTimeout"})"), 5},
        {Answer(421), 2},
        {Answer(200, R"({"results":[{"result")"), 5}, // cut off
        {Answer(200, "<html>Log in to this network</html>"), 5},
    };
    for (const auto& [answer, attempts] : cases)
    {
        SCOPED_TRACE(std::to_string(answer.status) + answer.body);
        ScriptedService service({answer});
        EXPECT_NE(service.Failure(), "");
        EXPECT_EQ(service.requests.size(), attempts);
    }
}

TEST(Retry, WaitsLongerEachTimeUntilTheSharedBudgetIsSpent)
{
    ScriptedService service({Answer(503)});
    service.Failure();
    // Each wait is four times the one before, and five attempts have four waits between them.
    EXPECT_EQ(service.waits, (std::vector{400ms, 1600ms, 6400ms, 25600ms}));

    // With the first call these make 25 calls of 5 requests, 125 in all, and use up 100 retries.
    // The next call still gets its first attempt, but no retry, which makes 126.
    for (int call = 2; call <= 25; ++call)
        service.Failure();
    EXPECT_EQ(service.requests.size(), 125);
    service.Failure();
    EXPECT_EQ(service.requests.size(), 126);

    // Five good answers pay for one retry.
    service.answers = {Answer(200, "{}")};
    for (int call = 0; call < 5; ++call)
        service.Call();
    service.answers = {Answer(503)};
    service.requests.clear();
    service.Failure();
    // One first attempt and the one retry that was earned.
    EXPECT_EQ(service.requests.size(), 2);
}

TEST(Retry, ModesDiffer)
{
    ScriptedService service({Answer(503)});
    service.config.retryMode = RequestRetryMode::Standard;
    service.Failure();
    ASSERT_EQ(service.waits.size(), 2);
    // Upper limits are checked rather than exact waits. Two waits mean three attempts in this
    // mode.
    EXPECT_LE(service.waits[0], 1000ms);
    EXPECT_LE(service.waits[1], 2000ms);

    // A retry after a time-out costs twice as much there: fifty of them spend the budget.
    ScriptedService slow({Answer(400, R"({"code":"RequestTimeout"})")});
    slow.config.retryMode = RequestRetryMode::Standard;
    // The limit is far above what the budget allows, so it is the budget that stops the call,
    // after 1 first attempt and 50 retries. The last wait is 20 seconds, however many came before.
    slow.config.maxErrorRetry = 1000;
    slow.Failure();
    EXPECT_EQ(slow.requests.size(), 51);
    EXPECT_EQ(slow.waits.back(), 20s);

    // After a complaint an adaptive client keeps its pace, or gives up when it may not wait.
    ScriptedService adaptive({Answer(429, R"({"code":"SlowDown"})")});
    adaptive.config.retryMode = RequestRetryMode::Adaptive;
    adaptive.config.fastFailRequests = true;
    EXPECT_EQ(adaptive.Failure(),
              "While attempting to retry a request error capacity could not be obtained. The client "
              "is configured to fail fast and there is insufficent capacity to attempt the request.");
    EXPECT_EQ(adaptive.requests.size(), 1);
}

// The client's clock says 07:00 and the refusal's Date header says 07:10, so a correction of ten
// minutes is learned and the second request succeeds.
TEST(Retry, AWrongClockIsLearnedAndCostsNothing)
{
    using Morvo::CorrectClockSkew;
    const auto sevenOClock = [] { return Morvo::ConvertFromUnixEpochSeconds(1'709'622'000); };
    MorvoConfigs::Change([&](MorvoConfigs& configs) { configs.utcNowSource = sevenOClock; });
    const auto refusal = Answer(400, R"({"code":"RequestTimeTooSkewed"})", {{"Date", "Tue, 05 Mar 2024 07:10:00 GMT"}});
    ScriptedService service({refusal, Answer(200, "{}")});
    EXPECT_EQ(service.Failure(), "");
    EXPECT_EQ(service.requests.size(), 2);
    const std::string endpoint = *service.config.serviceURL;
    EXPECT_EQ(CorrectClockSkew::GetClockCorrectionForEndpoint(endpoint), 10min);
    EXPECT_EQ(Morvo::FormatISO8601(service.config.CorrectedUtcNow()), "2024-03-05T07:10:00.000Z");

    // The clocks agree now, so the same refusal means something else.
    service.answers = {refusal};
    EXPECT_NE(service.Failure(), "");
    EXPECT_EQ(service.requests.size(), 3);

    // It is put right also when the budget for retries is spent.
    service.answers = {Answer(503)};
    for (int call = 0; call < 26; ++call)
        service.Failure();
    // With the correction back at zero the clocks differ again, so the refusal has something to
    // teach. The retry goes through although the 26 failing calls left nothing to pay for it.
    CorrectClockSkew::SetClockCorrectionForEndpoint(endpoint, {});
    service.answers = {refusal, Answer(200, "{}")};
    EXPECT_EQ(service.Failure(), "");
    MorvoConfigs::Change([](MorvoConfigs& configs) { configs = {}; });
}
