#include "store/analytics/AnalyticsEventService.h"

#include "engine/core/Log.h"

#include <nlohmann/json.hpp>

void AnalyticsEventService::LogCustomEvent(const std::string& type, const Json& fields)
{
    Log::Info("{} {}", type, fields.dump(-1, ' ', false, Json::error_handler_t::replace));
}
