/*
 * Writes a report to the log as compact JSON, from a copy, so that the caller's fields stay whole.
 */
#include "store/analytics/AnalyticsEventService.h"

#include "engine/core/Log.h"

#include <nlohmann/json.hpp>

void AnalyticsEventService::LogCustomEvent(const std::string& type, const Json& fields)
{
    Json shown = fields;
    if (shown.contains("receipt"))
        shown["receipt"] = "(withheld)"; // whoever has it can claim the purchase
    // Malformed UTF-8 is replaced here; by default dump would throw.
    Log::Info("{} {}", type, shown.dump(-1, ' ', false, Json::error_handler_t::replace));
}
