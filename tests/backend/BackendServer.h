#pragma once

#include "backend/LoopbackServer.h"

#include <deque>
#include <nlohmann/json.hpp>

/// The game's backend in small: accounts, sessions and ordered actions, as the game finds them on the wire.
///
///     BackendServer backend;
///     backend.Refuse(503, "InternalFailure");                          // the next request is not carried out
///     backend.Spoil([](Reply& answer) { answer.cutAfter = 40; });      // the one after it is, but the answer breaks
///     off … EXPECT_EQ(backend.Actions().size(), 1);
class BackendServer
{
public:
    using Json = nlohmann::ordered_json;

    BackendServer() : _server([this](const ReceivedRequest& request) { return Handle(request); }) {}

    std::string Url() const { return _server.Url(); }
    void Start() { _server.Start(); }
    void Stop() { _server.Stop(); }

    /// Answers the next request with this and does nothing else.
    void AnswerInstead(Reply answer);
    /// With a path, requests to the others pass meanwhile.
    void Refuse(int status, const std::string& code, const std::string& path = {});
    /// Carries out the next request and changes its answer on the way: a delay, a cut, another status.
    void Spoil(std::function<void(Reply&)> change);

    /// The player follows the link in the mail that asks whether this address is theirs.
    void ConfirmMail(const std::string& email);
    /// Somebody logs in to this account on another device.
    void EndSession(const std::string& uid);
    /// It runs no rules: what it knows of a player's game, a test has told it.
    void KeepModel(const std::string& uid, const std::string& model, const Json& data);

    /// The accepted actions in the order of their arrival. One that was sent again counts once.
    std::vector<Json> Actions() const;
    std::vector<ReceivedRequest> Requests() const;
    /// The bodies sent to one path.
    std::vector<Json> Bodies(const std::string& path) const;

    std::atomic<bool> usesBrotli = false;

private:
    struct Account
    {
        std::string uid;
        std::string token;
        Json credential;
        Json unconfirmed; // the e-mail credential that a mail has asked about
        Json models = Json::array();
    };

    struct Surprise
    {
        std::optional<Reply> answer;
        std::function<void(Reply&)> change;
        std::string path;
    };

    Reply Handle(const ReceivedRequest& request);
    Reply CarryOut(const ReceivedRequest& request);
    Reply Login(const Json& body);
    Reply DoActions(const Account& account, const Json& action);
    Reply ChangePassword(const Json& body);
    Account* Session(const ReceivedRequest& request);

    mutable std::mutex _lock;
    std::vector<ReceivedRequest> _requests;
    std::deque<Surprise> _surprises;
    std::list<Account> _accounts;
    int _tokens = 0;
    std::vector<Json> _actions;
    std::set<std::string> _actionKeys;

    LoopbackServer _server; // last: its threads use all the others
};
