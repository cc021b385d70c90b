/*
 * Keeps one clock correction per server for the whole process, in a map behind a mutex, and adds
 * the fitting correction to the device's time. Setting and looking up both reduce the address to
 * the same key, so what one request learned serves later ones to that server.
 */
#include "backend/sdk/runtime/CorrectClockSkew.h"

#include "backend/sdk/runtime/MorvoConfigs.h"
#include "backend/sdk/util/http/Uri.h"

#include <map>
#include <mutex>

namespace Morvo
{
namespace
{
struct ClockCorrections
{
    std::mutex lock;
    std::map<std::string, Duration> byServer;

    static ClockCorrections& Instance()
    {
        // Never destroyed, so threads still running while the process exits find the map and its
        // mutex intact.
        static auto& corrections = *new ClockCorrections;
        return corrections;
    }
};

std::string ServerOf(const std::string& endpoint)
{
    const auto uri = Uri::TryParse(endpoint);
    // Addresses that differ only in their path share a key; text that can't be parsed is its own
    // key.
    return uri ? uri->Origin() : endpoint;
}
}

std::optional<Duration> CorrectClockSkew::GlobalClockCorrection()
{
    return MorvoConfigs::Snapshot()->manualClockCorrection;
}

Duration CorrectClockSkew::GetClockCorrectionForEndpoint(const std::string& endpoint)
{
    auto& corrections = ClockCorrections::Instance();
    std::scoped_lock guard(corrections.lock);
    const auto found = corrections.byServer.find(ServerOf(endpoint));
    return found == corrections.byServer.end() ? Duration() : found->second;
}

void CorrectClockSkew::SetClockCorrectionForEndpoint(const std::string& endpoint, Duration correction)
{
    auto& corrections = ClockCorrections::Instance();
    std::scoped_lock guard(corrections.lock);
    corrections.byServer[ServerOf(endpoint)] = correction;
}

Instant CorrectClockSkew::GetCorrectedUtcNowForEndpoint(const std::string& endpoint)
{
    Duration correction = GlobalClockCorrection().value_or(Duration());
    // A manual correction other than zero wins; the learned one is used only if
    // correctForClockSkew is on. With a correction of 90 seconds, 12:00:00 becomes 12:01:30.
    if (correction == Duration() && MorvoConfigs::Snapshot()->correctForClockSkew)
        correction = GetClockCorrectionForEndpoint(endpoint);
    return UtcNow() + correction;
}
}
