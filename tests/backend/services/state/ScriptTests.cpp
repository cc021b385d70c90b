/*
 * Replaces the game's start script with small ones and checks how the runtime and the DataManager
 * deal with their answers. ScriptsWith wraps a piece of JavaScript as init.js and takes the other
 * scripts from the game's content. The first two tests use QSRuntime directly, for reports, timers
 * and cancelling. The last two put a DataManager on top, with scripted rules on this side and
 * planned replies from the test backend on the other.
 */
#include "backend/BackendTest.h"
#include "backend/services/state/ChatNotificationMessage.h"
#include "backend/services/state/DataManager.h"
#include "backend/services/state/QSConfigs.h"
#include "backend/services/state/QSRuntime.h"
#include "engine/content/Content.h"

#include <future>

namespace
{
/// Another set-up of the scripts in place of the game's.
ScriptLoader ScriptsWith(const std::string& setUp)
{
    // The set-up runs inside the exported function, with configs and runtime in reach. The
    // callback at the end reports that the start is finished, so the set-up must not return early.
    const std::string init = "export default (configs, runtime, callback) => {" + setUp + "callback(''); };";
    return ScriptLoader(
        [init](const std::string& file) -> std::optional<std::string>
        {
            // The catalog also lists a script that doesn't exist, which must not keep the others
            // from loading.
            if (file == "QSScriptsCatalog.txt")
                return "QSRuntime/require.js.txt\nQSRuntime/nobody has this.js\nQSRuntime/init.js.txt\n";
            // The catalog's names end in .txt, but the script is asked for without that ending.
            return file == "QSRuntime/init.js" ? init : Content::ReadFile("Scripts/" + file);
        });
}

class Scripts : public BackendTest
{
protected:
    Scripts()
    {
        QSConfigs::Initialize();
        QSConfigs::AppId = "fenwoble";
        QSConfigs::Version = "12";
        LogIn();
        QSConfigs::SetActualUserId(MorvoConfigs::Current().userId);
    }
};

// Turns an answer or the message of an exception into one text, so that a table can hold both
// kinds of outcome.
template<class Call>
std::string ResultOrFailure(Call call)
{
    try
    {
        return call();
    }
    catch (const std::exception& failure)
    {
        return failure.what();
    }
}
}

TEST_F(Scripts, MayAnswerInTheirOwnWay)
{
    // Each entry reports in another way. In timed the cancelled timeout must never deliver its
    // text, and two timers have to run one after the other before the report. In twice the first
    // report counts and the later failure is ignored.
    QSRuntime runtime({}, ScriptsWith(R"(
        const ways = {
          atOnce: callback => callback('done'),
          later: async callback => { await null; await null; callback('done'); },
          timed: async callback => {
            clearTimeout(setTimeout(callback, 0, 'too early'));
            for (const delay of [5, 5]) await new Promise(go => setTimeout(go, delay));
            callback('done');
          },
          twice: callback => { callback('first'); callback(undefined, 'second'); },
          refuse: callback => callback(undefined, 'not today'),
          fail: callback => callback(nobody),
          never: () => {},
          endless: () => { for (;;); },
        };
        runtime.JsRunStaticMethod = ({ methodName, callback }) => ways[methodName](callback);)"));
    const auto ask = [&](const char* way)
    { return ResultOrFailure([&] { return runtime.RunStaticMethod("", way, "{}"); }); };

    // A script that neither reports nor has anything left to run ends as a failure instead of
    // blocking its caller. The answers are compared by their beginning, as more may follow an
    // error's message.
    const std::pair<const char*, const char*> cases[] = {{"atOnce", "done"},
                                                         {"later", "done"},
                                                         {"timed", "done"},
                                                         {"twice", "first"},
                                                         {"refuse", "not today"},
                                                         {"fail", "ReferenceError: Can't find variable: nobody"},
                                                         {"never", "The script ended without a report"}};
    for (const auto& [way, answer] : cases)
        EXPECT_THAT(ask(way), testing::StartsWith(answer)) << way;

    // The game can be left in the middle of it all.
    const auto endless = std::async([&] { return ask("endless"); });
    std::this_thread::sleep_for(std::chrono::milliseconds(20));
    // Has to wait behind the endless call. Dispose must cancel it too, and a call made afterwards
    // gets the same answer.
    auto waiting = std::async([&] { return ask("atOnce"); });
    std::this_thread::sleep_for(std::chrono::milliseconds(20));
    runtime.Dispose();
    EXPECT_EQ(waiting.get(), TaskCancelled().what());
    EXPECT_EQ(ask("atOnce"), TaskCancelled().what());
}

TEST_F(Scripts, GoOnByThemselvesWhileTheyHaveTimers)
{
    // Declared before the runtime and so destroyed after it, since setModel completes it from a
    // script that runs on its own.
    const Task<std::string> written;
    // An exception thrown here must reach the script as a rejected promise; the script then hands
    // the message to setModel.
    const QSRuntime::Client client{
        .getModel = [](auto&&...) -> QSRuntime::Text { throw std::runtime_error("no disk"); },
        .setModel = [&](auto&&, auto&&, auto&&, const QSRuntime::Text& data) { written.Complete(*data); }};
    const QSRuntime runtime(client, ScriptsWith(R"(
        let rounds = 0;
        setInterval(() => {
          if (++rounds === 2)
            runtime.JsGetModelAsync('A', 'b', 'c').catch(failure => runtime.JsSetModelAsync('A', 'b', 'c', failure.message));
        }, 1);)"));
    // Nothing calls the runtime after its construction, so the interval has to keep it going. The
    // limit keeps a failure from blocking the test for good.
    ASSERT_TRUE(written.WaitFor(std::chrono::seconds(20)));
    EXPECT_EQ(written.Result(), "no disk");
}

TEST_F(Scripts, MayLeaveTheAnswerOrTheDiceToTheServer)
{
    // Ask is readonly and left to the server, Roll takes its seeds from there, and the other
    // actions have no such marks. Whatever the rules execute is noted in the model Last, which
    // shows whether they ran and with which seeds.
    DataManager game(ScriptsWith(R"(
        const kinds = { Ask: { actionType: 'readonly' }, Roll: { seedType: 'server' } };
        runtime.JsGetActionMetaAsync = ({ action, callback }) => callback(JSON.stringify(kinds[action] ?? {}));
        runtime.JsGetFetchModelActionMetadata = () => '{"actions":[],"modelToActionMap":{}}';
        runtime.JsGetDbKey = ({ model, key }) => JSON.stringify({ _id: JSON.parse(key).uid, _sk: 'main' });
        runtime.JsExecuteActionAsync = ({ action, seedsString, source, callback }) => {
          runtime.JsSetModelAsync('Last', source, 'main', JSON.stringify({ action, seeds: JSON.parse(seedsString) }));
          if (action === 'First') runtime.JsQueueAction('Second', '[{}]', source);
          callback('[null]');
        };)"));
    const auto last = [&] { return game.GetModel("Last") ? game.GetModel("Last").ToJson() : ""; };

    EXPECT_EQ(game.DoAction("Ask").ToJson(), "{}");
    EXPECT_EQ(last(), "") << "the rules have no part in it";
    EXPECT_EQ(game.DoAction("Roll").ToJson(), "{}");
    // The 7 comes from the server's answer; an action without server seeds shows null in its
    // place.
    EXPECT_EQ(last(), R"({"action":"Roll","seeds":[7]})");
    backend.Refuse(403, "Forbidden");
    EXPECT_EQ(ResultOrFailure([&] { return game.DoAction("Ask").ToJson(); }), "refused: Forbidden");

    EXPECT_FALSE(game.DoAction("First"));
    // First queues Second from inside the script, so it is carried out later and overwrites the
    // note that First has left.
    EXPECT_TRUE(PumpUntil([&] { return last() == R"({"action":"Second","seeds":[null]})"; }));
    // Ask, Roll, First and Second make four; the refused Ask isn't among them.
    EXPECT_TRUE(PumpUntil([&] { return backend.Actions().size() == 4; }));
}

TEST_F(Scripts, MayFetchModelsWhenTheServerHasNewerOnes)
{
    const auto answerWithVersion = [&](int version)
    {
        // Doubled braces are how fmt writes a single one. The models travel as a string inside the
        // result, so they are dumped once more below, which adds quotes and escapes.
        const std::string models = fmt::format(
            R"({{"models":[{{"model":"Town","id":"player-1","sk":"main","data":{{"ver":{}}}}}]}})", version);
        backend.Spoil([models](Reply& answer)
                      { answer.body = fmt::format(R"({{"results":[{{"result":{}}}]}})", Json(models).dump()); });
    };
    // Must be ready before the manager is made, because that fetches the listed models as it
    // starts.
    answerWithVersion(3);
    DataManager game(ScriptsWith(R"(
        runtime.JsGetActionMetaAsync = ({ callback }) => callback('{"actionType":"readonly"}');
        runtime.JsGetFetchModelActionMetadata = () =>
          '{"actions":["FetchTown"],"modelToActionMap":{"quillstone_fenwoble_Town":"FetchTown"}}';
        runtime.JsGetDbKey = () => '{"_id":"player-1","_sk":"main"}';)"));
    const auto version = [&] { return game.GetModel("Town") ? game.GetModel("Town")["ver"].ToValue<int>() : 0; };
    EXPECT_TRUE(PumpUntil([&] { return version() == 3; }));

    answerWithVersion(5);
    // Version 3 is known already and asks for nothing. The first 4 starts a fetch, and the second
    // 4 must not start another.
    for (int announced : {3, 4, 4})
        PubSubCenter::Publish(ChatNotificationMessage(
            ChatNotificationMessage::update,
            fmt::format(R"({{"modelVersions":[{{"model":"Town","id":"player-1","sk":"main","data":{{"ver":{}}}}}]}})",
                        announced)));
    EXPECT_TRUE(PumpUntil([&] { return version() == 5; }));
    EXPECT_EQ(backend.Bodies("/quillstone/doActions").size(), 2) << "asked once at the start and once for the news";
}
