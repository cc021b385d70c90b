/*
 * Gathers the timings, counters and properties of one call and turns them into a line for the log.
 * StartEvent notes a start time, the returned event's destructor calls StopEvent, and ToString
 * reads what has been collected by then.
 */
#include "backend/sdk/runtime/RequestMetrics.h"

#include "backend/sdk/runtime/MorvoConfigs.h"
#include "backend/sdk/transform/JsonWriter.h"

namespace Morvo
{
RequestMetrics::TimingEvent RequestMetrics::StartEvent(Metric metric)
{
    // A second start replaces the first start time. The first stop then takes the entry and the
    // second finds none, so two overlapping starts leave one timing and one error.
    if (!_inFlight.insert_or_assign(metric, std::chrono::steady_clock::now()).second)
        errors.push_back(NameOf(metric) + " - Starting multiple events for the same metric");
    return {*this, metric};
}

void RequestMetrics::StopEvent(Metric metric)
{
    if (const auto start = _inFlight.extract(metric))
        timings[metric].push_back(std::chrono::steady_clock::now() - start.mapped());
}

std::string RequestMetrics::ToString() const
{
    const LoggingConfig logging = MorvoConfigs::Snapshot()->loggingConfig;
    if (logging.logMetricsCustomFormatter)
        return logging.logMetricsCustomFormatter(*this);

    // Works on a copy, so that writing the log twice doesn't add the timings and counters twice.
    auto all = properties;
    for (const auto& [metric, times] : timings)
        for (const Milliseconds time : times)
            all[metric].push_back(fmt::format("{:.1f} ms", time.count()));
    for (const auto& [metric, count] : counters)
        all[metric].push_back(std::to_string(count));

    if (logging.logMetricsFormat == LogMetricsFormatOption::Standard)
    {
        std::vector<std::string> lines;
        for (const auto& [metric, values] : all)
            lines.push_back(NameOf(metric) + " = " + Join(values));
        return Join(lines, "; ");
    }
    // Each metric becomes an array of strings, even with one value: a counter of 2 is written as
    // "2".
    JsonWriter json;
    json.WriteObjectStart();
    for (const auto& [metric, values] : all)
    {
        json.WritePropertyName(NameOf(metric));
        json.WriteArrayStart();
        for (const std::string& value : values)
            json.Write(value);
        json.WriteArrayEnd();
    }
    json.WriteObjectEnd();
    return json.Text();
}
}
