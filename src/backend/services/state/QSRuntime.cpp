/*
 * Runs the game's scripts in a JavaScript engine and turns their asynchronous answers into plain
 * return values. All work with the engine goes through one background scheduler. `Start` sets up
 * the module loader, the functions that scripts may call, the timers and the scripts' own
 * initialisation, in this order. Later calls go through `Ask`, which passes a callback and lets
 * `Await` drive the timers until it is called; between calls `Update` drives them.
 */
#include "backend/services/state/QSRuntime.h"

#include "backend/services/state/QSConfigs.h"
#include "backend/services/state/ScriptLoader.h"
#include "engine/core/Log.h"

#include <nlohmann/json.hpp>

using namespace std::chrono_literals;

namespace
{
constexpr auto tickInterval = 100ms, pollInterval = 50ms;
constexpr auto longestWaitForAReport = 10s; // the game stands still meanwhile
}

/// Where a script reports how it ended. Only its first report counts.
class QSRuntime::Report
{
public:
    // The function shares the state instead of pointing to the `Report`, so a script may still
    // call it after the wait was given up and the `Report` is gone.
    JsValue::Function Callback()
    {
        return [state = _state](const std::vector<Text>& report)
        {
            if (!*state)
                *state = report;
            return Text();
        };
    }

    bool IsResolved() const { return _state->has_value(); }

    // The first text of a report is the result and the second, if there is one, the error. {"5"}
    // gives "5", {none, "bad"} throws "bad", and an empty report gives an empty text.
    std::string Result() const
    {
        if (!IsResolved())
            throw ScriptError("The script ended without a report");
        const std::vector<Text>& report = **_state;
        if (report.size() > 1 && report[1])
            throw ScriptError(*report[1]);
        return report.empty() ? "" : report[0].value_or("");
    }

private:
    using State = std::optional<std::vector<Text>>;
    // The optional tells "no report yet" from a report without any texts, which counts as a
    // success.
    std::shared_ptr<State> _state = std::make_shared<State>();
};

QSRuntime::QSRuntime(Client client, const ScriptLoader& scripts)
{
    _backgroundScheduler.Dispatch([&] { Start(client, scripts); });
}

void QSRuntime::Start(const Client& client, const ScriptLoader& scripts)
{
    using Texts = std::vector<Text>;
    // A missing argument and one without a value both become an empty text. Where the functions
    // below use `at` instead, a missing argument throws and a none is passed on as it is.
    const auto text = [](const Texts& arguments, std::size_t i)
    { return i < arguments.size() ? arguments[i].value_or("") : std::string(); };

    // Any port but -1 only leads to this warning; the start goes on without a debugger.
    if (QSConfigs::DebugPort.Value() != -1)
        Log::Warning("The script engine has no debugger to {} on port {}",
                     QSConfigs::WaitDebugger.Value() ? "wait for" : "offer", QSConfigs::DebugPort.Value());
    _jsRuntime.emplace();
    const JsValue makeRequire = _jsRuntime->Evaluate(scripts.ReadFile("QSRuntime/require.js"), "QSRuntime/require.js");
    // The loader gets its own copy of `scripts`, because modules may be required long after the
    // constructor's argument is gone. The functions below copy `client` for the same reason.
    makeRequire({nlohmann::json(scripts.Modules()).dump(),
                 [scripts](const Texts& arguments) { return scripts.ReadFile(arguments.at(0).value()); }});

    _runtime = _jsRuntime->MakeObject({
        {"JsQueueAction",
         [client, text](const Texts& a)
         {
             client.queueAction(text(a, 0), a.at(1), text(a, 2));
             return Text();
         }},
        {"JsGetModelAsync",
         [client, text](const Texts& a) { return client.getModel(text(a, 0), text(a, 1), text(a, 2)); }},
        {"JsSetModelAsync",
         [client, text](const Texts& a)
         {
             client.setModel(text(a, 0), text(a, 1), text(a, 2), a.at(3));
             return Text();
         }},
        {"JsSetModelAside",
         [client, text](const Texts& a)
         {
             client.setAside(text(a, 0), text(a, 1), text(a, 2));
             return Text();
         }},
    });
    // Goes through `require`, so it can't run before `makeRequire` has been called.
    _jsRuntime->Evaluate("require('QSRuntime/futures')", "chunk")({_runtime});
    // Has to come before the first `Await`, which calls `_tick`.
    StartTimers();

    const JsValue configs = _jsRuntime->MakeObject({{"AppId", QSConfigs::AppId.Value()},
                                                    {"UserId", QSConfigs::UserId()},
                                                    {"ModuleRoot", QSConfigs::ModuleRoot.Value()},
                                                    {"Version", QSConfigs::Version.Value()}});
    Report report;
    _jsRuntime->Evaluate("require('QSRuntime/init')", "chunk")({configs, _runtime, report.Callback()});
    // Initialisation may need timers too, so it is awaited like any call. An error that it reports
    // leaves the constructor as a ScriptError.
    Await(report);
}

void QSRuntime::StartTimers()
{
    // A steady clock, so that setting the device's time neither fires timers early nor holds them
    // back.
    const JsValue::Function now = [](const std::vector<Text>&)
    { return std::to_string(std::chrono::steady_clock::now().time_since_epoch() / 1ms); };
    const JsValue::Function wake = [this](const std::vector<Text>&)
    {
        ScheduleUpdate();
        return Text();
    };
    _tick = _jsRuntime->Evaluate("require('QSRuntime/timers')", "chunk")({now, wake});
}

bool QSRuntime::Tick()
{
    // The script answers "true" while timers are left. Any other answer, or none, counts as no
    // timers and ends both the updates and the wait in `Await`.
    return _tick({}).ToText() == "true";
}

/// Only while a timer runs: scripts that set none never wake the thread.
void QSRuntime::ScheduleUpdate()
{
    // The exchange sets the flag and returns its old value, so there is at most one `Update`
    // waiting, however often the scripts wake the thread.
    if (!std::exchange(_isUpdateScheduled, true))
        _backgroundScheduler.DispatchAfter(tickInterval, [this] { Update(); });
}

void QSRuntime::Update()
{
    // Cleared before the tick, so that a timer set during it can schedule the next update. The
    // call at the end then finds the flag set and adds no second one.
    _isUpdateScheduled = false;
    // Starts as true because a tick that throws never assigns it: after a failure the remaining
    // timers still get their next update.
    bool hasTimers = true;
    Guarded("A timer of the scripts failed", [&] { hasTimers = Tick(); });
    if (hasTimers)
        ScheduleUpdate();
}

/// A script that has neither reported nor left a timer never will.
std::string QSRuntime::Await(const Report& report)
{
    // Only the pauses are counted, not the time spent in scripts: 10 s in steps of 50 ms make at
    // most 200 rounds. A report that came during the call itself skips the loop.
    for (auto waited = 0ms; !report.IsResolved() && waited < longestWaitForAReport; waited += pollInterval)
    {
        const bool hadTimers = Tick();
        // Checked before the pause, so that an answer that came with this tick isn't held up for
        // another 50 ms.
        if (!hadTimers || report.IsResolved())
            break;
        _backgroundScheduler.Sleep(pollInterval);
    }
    // Running out of time and running out of timers both arrive here without a report, and
    // `Result` throws for them.
    return report.Result();
}

std::string QSRuntime::Ask(const char* function, Members arguments)
{
    // The lambda may refer to the locals of this call, since `Dispatch` returns only with the
    // lambda's result.
    return _backgroundScheduler.Dispatch(
        [&]
        {
            Report report;
            // Every function called through here finds its callback under this name, beside its
            // own arguments.
            arguments.emplace_back("callback", report.Callback());
            _runtime[function]({_jsRuntime->MakeObject(arguments)});
            return Await(report);
        });
}

std::string QSRuntime::ExecuteAction(const std::string& action, const std::string& inputs, const std::string& seeds,
                                     const std::string& creationTimestamp, const std::string& deduplicationId,
                                     const std::string& source)
{
    // The inputs and seeds travel as texts, not as script objects. As with the other calls through
    // `Ask`, an error reported by the script is thrown here as a ScriptError.
    return Ask("JsExecuteActionAsync", {{"action", action},
                                        {"inputsString", inputs},
                                        {"seedsString", seeds},
                                        {"creationTimestamp", creationTimestamp},
                                        {"deduplicationId", deduplicationId},
                                        {"source", source}});
}

std::string QSRuntime::GetRngSeeds(const std::string& action, const std::string& inputs)
{
    return Ask("JsGetRngSeedAsync", {{"action", action}, {"inputsString", inputs}});
}

std::string QSRuntime::GetActionMeta(const std::string& action, const std::string& inputs)
{
    return Ask("JsGetActionMetaAsync", {{"action", action}, {"inputsString", inputs}});
}

std::string QSRuntime::RunStaticMethod(const std::string& className, const std::string& methodName,
                                       const std::string& input)
{
    return Ask("JsRunStaticMethod", {{"className", className}, {"methodName", methodName}, {"inputString", input}});
}

std::string QSRuntime::GetDbKey(const std::string& model, const std::string& key)
{
    // This function answers directly, so there is no report to await and no timer is driven. No
    // answer becomes an empty text instead of an error.
    return _backgroundScheduler
        .Dispatch(
            [&] {
                return _runtime["JsGetDbKey"]({_jsRuntime->MakeObject({{"model", model}, {"key", key}})}).ToText();
            })
        .value_or("");
}

std::string QSRuntime::GetFetchModelActionMetadata()
{
    // Also a direct answer, without callback or arguments.
    return _backgroundScheduler.Dispatch([&] { return _runtime["JsGetFetchModelActionMetadata"]({}).ToText(); })
        .value_or("");
}
