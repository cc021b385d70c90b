/*
 * Feeds chat messages to the game by hand and checks what they do to its models and listeners.
 * ScriptedChat replaces the real client: it notes each request and leaves it open until Answer
 * completes or cancels it. Tell connects if necessary and passes a message to the handler that
 * ChatService has registered, from where it finds its way to the DataManager or to the channel's
 * listeners.
 */
#include "backend/services/state/ChatMessageDispatcher.h"
#include "backend/services/state/ChatService.h"
#include "backend/services/state/OfflineGame.h"
#include "engine/scene/SceneObject.h"

namespace
{
/// Answers when the test says so.
struct ScriptedChat : ChatClient
{
    // A plus and the user id stand for connecting, a minus for disconnecting.
    std::string told; // what it was asked, in order
    Task<> answer;
    std::map<std::string, ChannelHandler> handlers;

    Task<> Connect(const std::string& userId) override { return Ask("+" + userId); }
    Task<> Disconnect() override { return Ask("-"); }
    void AddChannelHandler(const std::string& identifier, ChannelHandler handler) override
    {
        handlers[identifier] = std::move(handler);
    }

    Task<> Ask(const std::string& what)
    {
        told += what + " ";
        // Starts a fresh, unfinished task and returns it. The copy kept in answer shares its
        // state, so completing that one wakes the service; an earlier request can't be answered
        // any more.
        return answer = {};
    }
};

class Push : public OfflineGame
{
protected:
    Push() : chat(SceneObject::Create("Chat").Add<ChatService>()) { chat.Initialize("app", client); }

    // Completes the latest request, or cancels it to play a failure, then runs three frames so
    // that the service can react and make its next request.
    void Answer(bool success = true) const
    {
        success ? client->answer.Complete() : client->answer.Cancel();
        for (int frame = 0; frame < 3; ++frame)
            Engine::Step(0.1f);
    }

    void Tell(const std::string& channel, const ChatMessage& message) const
    {
        if (!chat.IsConnected())
        {
            chat.ConnectAsync("device");
            Answer();
        }
        client->handlers.at("RootHandler").onMessageReceived({channel}, message);
    }
    void Tell(const std::string& text, const std::string& channel = "notifications", bool isFromAdmin = true) const
    {
        Tell(channel, ChatMessage{"quillstone-update", text, isFromAdmin});
    }

    int Gold() const { return Model("Currency")["goldAmount"].ToValue<int>(); }

    const std::shared_ptr<ScriptedChat> client = std::make_shared<ScriptedChat>();
    ChatService& chat;
};
}

TEST_F(Push, TheLineBelongsToWhoeverPlays)
{
    chat.ConnectAsync({});
    EXPECT_EQ(client->told, "");
    chat.ConnectAsync("a");
    chat.ConnectAsync("b"); // waits for the first one
    EXPECT_EQ(chat.State(), ConnectionState::Connecting);
    EXPECT_EQ(chat.UserId(), "a");
    Answer();
    // The first connection succeeds, but b is waiting by now, so the service hangs up at once. It
    // calls for b after the next answer, when the line is free.
    EXPECT_EQ(client->told, "+a - ");
    Answer();
    EXPECT_EQ(client->told, "+a - +b ");
    Answer();
    EXPECT_TRUE(chat.IsConnected());
    chat.ConnectAsync("b");
    EXPECT_EQ(client->told, "+a - +b ") << "connected already";

    chat.DisconnectAsync();
    Answer();
    chat.ConnectAsync("b");
    chat.ConnectAsync("b");
    // Two calls for b have led to one request. After its failure the service stays idle until
    // somebody calls ConnectAsync again.
    Answer(false);
    EXPECT_EQ(client->told, "+a - +b - +b ") << "nobody tries again by himself";
    chat.ConnectAsync("b");
    Answer();
    EXPECT_TRUE(chat.IsConnected());
}

TEST_F(Push, ModelsOfTheServerReplaceThoseOfTheDevice)
{
    // The argument is put inside the model's object, so it has to begin with a comma or be left
    // out; without data the entry means that the model is gone.
    const auto models = [](const std::string& data)
    { return R"({"models": [{"model": "Currency", "id": "device", "sk": "main")" + data + "}]}"; };

    Tell(models(R"(, "data": {"goldAmount": 77})"));
    EXPECT_EQ(Gold(), 77);
    // Neither another channel nor a sender who isn't an admin may change the models, so 77 stands.
    Tell(models(R"(, "data": {"goldAmount": 1})"), "family");
    Tell(models(R"(, "data": {"goldAmount": 2})"), "notifications", false);
    // Messages of the wrong shape must be passed over without an exception and without touching
    // the gold.
    for (const char* broken : {"", "[", "[]", R"({"models": 3})", R"({"models": [{"data": 1}]})",
                               R"({"modelVersions": [{"model": "Energy", "id": "device", "sk": "main"}]})"})
        Tell(broken);
    EXPECT_EQ(Gold(), 77);
    Tell(models(""));
    EXPECT_FALSE(Model("Currency"));
}

TEST_F(Push, TheGameHearsOfRefusedActions)
{
    // Static because the callback is kept in QSConfigs and may outlive this test's local
    // variables.
    static std::string reason;
    QSConfigs::OnRemoteActionRejected = [&](const std::string& message) { reason = message; };
    Tell("notifications", ChatMessage{"quillstone-failure", R"({"message": "too much gold"})", true});
    EXPECT_EQ(reason, "too much gold");
}

TEST_F(Push, EachKindOfChannelHasItsOwnListeners)
{
    std::string heard;
    for (const std::string name : {"Marn", "Gorm"})
        chat.MessageDispatcher().AddChannelHandler(
            {{[&heard, name](const ChatChannel&, const ChatMessage& message) { heard += name + message.text; }},
             "family"});
    Tell("!", "family", false);
    Tell("?", "strangers");
    Tell("{}");
    EXPECT_EQ(heard, "Marn!Gorm!");
}
