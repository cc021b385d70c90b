/*
 * Learns how far a server's clock is from the device's and corrects the time for later requests.
 * Learn takes a refused request, looks at its error code, finds the server's time in the date
 * header or else in the message, and stores the difference for that endpoint if it exceeds five
 * minutes. GetCorrectedUtcNowForEndpoint adds the stored difference to the device's time, unless a
 * manual correction takes its place. Threads share the stored corrections behind one mutex.
 */
#include "backend/sdk/CorrectClockSkew.h"

#include "backend/sdk/Failures.h"
#include "backend/sdk/MorvoConfigs.h"
#include "backend/sdk/SdkLog.h"

#include <algorithm>
#include <boost/algorithm/string/predicate.hpp>
#include <curl/curl.h>
#include <mutex>
#include <unordered_map>

namespace
{
constexpr TimeSpan threshold = TimeSpan::FromMinutes(5);

std::mutex lock;
std::unordered_map<std::string, TimeSpan> corrections;

bool MayBeSkew(const std::string& code)
{
    static constexpr std::string_view codes[] = {"RequestTimeTooSkewed",  "RequestExpired", "InvalidSignatureException",
                                                 "SignatureDoesNotMatch", "AuthFailure",    "RequestInTheFuture"};
    // A missing code can't rule out a skew, so it passes; the comparison of the times decides
    // later.
    return code.empty() ||
           std::any_of(std::begin(codes), std::end(codes), [&](auto known) { return boost::iequals(code, known); });
}

std::optional<DateTime> ParseDate(const std::string& text)
{
    const std::time_t seconds = curl_getdate(text.c_str(), nullptr);
    // curl_getdate returns -1 for a text it can't read, which becomes no date here.
    return seconds < 0 ? std::nullopt : std::optional(DateTime::FromEpoch(seconds));
}

/// Some refusals tell the server's time only in their text: "… (20240305T070809Z + 15 min)".
std::optional<DateTime> FindDate(const std::string& message)
{
    std::tm time{};
    // Only the first parenthesis is tried, and what follows the date is ignored. The Z marks UTC,
    // hence timegm: mktime would apply the device's time zone.
    const auto start = message.find('(');
    if (start == message.npos || !strptime(message.c_str() + start + 1, "%Y%m%dT%H%M%SZ", &time))
        return {};
    return DateTime::FromEpoch(timegm(&time));
}
}

TimeSpan CorrectClockSkew::GetClockCorrectionForEndpoint(const std::string& endpoint)
{
    std::scoped_lock guard(lock);
    const auto found = corrections.find(endpoint);
    return found == corrections.end() ? TimeSpan() : found->second;
}

DateTime CorrectClockSkew::GetCorrectedUtcNowForEndpoint(const std::string& endpoint)
{
    const MorvoConfigs configs = MorvoConfigs::Current();
    TimeSpan correction = configs.manualClockCorrection.value_or(TimeSpan());
    // A manual correction other than zero wins over a learned one.
    if (correction == TimeSpan() && configs.correctForClockSkew)
        correction = GetClockCorrectionForEndpoint(endpoint);
    return DateTime::UtcNow() + correction;
}

bool CorrectClockSkew::Learn(const std::string& endpoint, const MorvoServiceException& failure,
                             const std::string& dateHeader)
{
    if (!MayBeSkew(failure.errorCode))
        return false;
    auto serverTime = ParseDate(dateHeader);
    if (!serverTime)
        serverTime = FindDate(failure.what());
    if (!serverTime)
        return false;
    const DateTime now = DateTime::UtcNow(), corrected = GetCorrectedUtcNowForEndpoint(endpoint);
    // Measured against the corrected time, so a known skew isn't learned twice: with a server 10
    // minutes ahead and a correction of 10 minutes, the difference is about 0 and Learn returns
    // false.
    const TimeSpan difference = *serverTime - corrected;
    if (difference <= threshold && -difference <= threshold)
        return false;

    // Measured against the device's own time, because the stored value replaces the old one and
    // isn't added to it. Device 12:00, old correction 10 minutes, server 12:20: the difference
    // above is 10 minutes, the new correction 20.
    const TimeSpan correction = *serverTime - now;
    SdkLog::Info("Identified clock skew: local time = {}, local time with correction = {}, current clock skew "
                 "correction = {} s, server time = {}, service endpoint = {}.",
                 now.ToText(), corrected.ToText(), (corrected - now).TotalSeconds(), serverTime->ToText(), endpoint);
    {
        // Held only for the write. GetCorrectedUtcNowForEndpoint above may lock the same mutex,
        // which isn't recursive.
        std::scoped_lock guard(lock);
        corrections[endpoint] = correction;
    }
    const MorvoConfigs configs = MorvoConfigs::Current();
    // The difference is stored by now, but with the correction switched off or a manual one set
    // the answer is still false.
    if (!configs.correctForClockSkew || configs.manualClockCorrection)
        return false;
    SdkLog::Info("Setting clock skew correction: new clock skew correction = {} s, service endpoint = {}.",
                 correction.TotalSeconds(), endpoint);
    return true;
}
