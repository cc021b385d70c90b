#include "backend/BackendServer.h"

#include <brotli/encode.h>

namespace
{
Reply Refusal(int status, const std::string& code)
{
    return {status,
            BackendServer::Json{{"__type", "backend#" + code}, {"message", "refused: " + code}}.dump(),
            {{"x-mrvn-RequestId", "r-" + code}}};
}

BackendServer::Json EmailCredential(const BackendServer::Json& email, const BackendServer::Json& credential)
{
    return {{"credential", credential}, {"loginID", email}, {"loginTypeID", "Email"}};
}

void EncodeBrotli(Reply& reply)
{
    std::string encoded(BrotliEncoderMaxCompressedSize(reply.body.size()), '\0');
    std::size_t size = encoded.size();
    BrotliEncoderCompress(BROTLI_DEFAULT_QUALITY, BROTLI_DEFAULT_WINDOW, BROTLI_MODE_TEXT, reply.body.size(),
                          reinterpret_cast<const std::uint8_t*>(reply.body.data()), &size,
                          reinterpret_cast<std::uint8_t*>(encoded.data()));
    encoded.resize(size);
    reply.body = encoded;
    reply.headers["Content-Encoding"] = "br";
}
}

void BackendServer::AnswerInstead(Reply answer)
{
    std::scoped_lock guard(_lock);
    _surprises.push_back({std::move(answer), nullptr, {}});
}

void BackendServer::Refuse(int status, const std::string& code, const std::string& path)
{
    std::scoped_lock guard(_lock);
    _surprises.push_back({Refusal(status, code), nullptr, path});
}

void BackendServer::Spoil(std::function<void(Reply&)> change)
{
    std::scoped_lock guard(_lock);
    _surprises.push_back({std::nullopt, std::move(change), {}});
}

void BackendServer::ConfirmMail(const std::string& email)
{
    std::scoped_lock guard(_lock);
    for (Account& account : _accounts)
        if (account.unconfirmed.is_object() && account.unconfirmed["loginID"] == email)
            account.credential = std::exchange(account.unconfirmed, nullptr);
}

void BackendServer::EndSession(const std::string& uid)
{
    std::scoped_lock guard(_lock);
    for (Account& account : _accounts)
        if (account.uid == uid)
            account.token = "token-" + std::to_string(++_tokens);
}

void BackendServer::KeepModel(const std::string& uid, const std::string& model, const Json& data)
{
    std::scoped_lock guard(_lock);
    for (Account& account : _accounts)
        if (account.uid == uid)
            account.models.push_back({{"model", model}, {"id", uid}, {"sk", "main"}, {"data", data}});
}

std::vector<BackendServer::Json> BackendServer::Actions() const
{
    std::scoped_lock guard(_lock);
    return _actions;
}

std::vector<ReceivedRequest> BackendServer::Requests() const
{
    std::scoped_lock guard(_lock);
    return _requests;
}

std::vector<BackendServer::Json> BackendServer::Bodies(const std::string& path) const
{
    std::vector<Json> bodies;
    for (const ReceivedRequest& request : Requests())
        if (request.path == path)
            bodies.push_back(Json::parse(request.body.empty() ? "null" : request.body));
    return bodies;
}

Reply BackendServer::Handle(const ReceivedRequest& request)
{
    std::scoped_lock guard(_lock);
    _requests.push_back(request);
    std::optional<Reply> reply;
    std::function<void(Reply&)> change;
    if (!_surprises.empty() && request.path.starts_with(_surprises.front().path))
    {
        reply = _surprises.front().answer;
        change = _surprises.front().change;
        _surprises.pop_front();
    }
    if (!reply)
        reply = CarryOut(request);
    if (usesBrotli)
        EncodeBrotli(*reply);
    if (change)
        change(*reply);
    return *reply;
}

Reply BackendServer::CarryOut(const ReceivedRequest& request)
{
    const Json body = Json::parse(request.body, nullptr, false);
    if (request.path == "/userid/login")
        return Login(body);
    if (request.path == "/userid/email/password/change")
        return ChangePassword(body);
    if (request.path == "/userid/email/password/reset/request")
        return {};
    Account* account = Session(request);
    if (!account)
        return Refusal(401, "Unauthorized");
    if (request.path == "/quillstone/doActions")
        return DoActions(*account, body);
    if (request.path == "/userid/email/link/start")
    {
        account->unconfirmed = EmailCredential(body["email"], body["credential"]);
        return {};
    }
    if (request.path == "/userid/getLogin")
        return {200, account->credential.dump()};
    if (request.path == "/userid/supportCode/get")
        return {200, Json{{"supportCode", "CODE-" + account->uid}}.dump()};
    if (request.path == "/userid/logout")
    {
        account->token.clear();
        return {};
    }
    return Refusal(404, "NotFound");
}

Reply BackendServer::Login(const Json& body)
{
    if (!body.is_object() || !body.contains("credentials"))
        return Refusal(400, "BadRequest");
    Account* account = nullptr;
    for (const Json& credential : body["credentials"])
        for (Account& candidate : _accounts)
            if (!account && candidate.credential == credential)
                account = &candidate;
    const bool isNew = !account;
    if (isNew)
    {
        if (!body.value("createIfNeeded", false))
            return Refusal(401, "Unauthorized");
        account = &_accounts.emplace_back();
        account->uid = "player-" + std::to_string(_accounts.size());
        account->credential = body["credentials"].front();
    }
    account->token = "token-" + std::to_string(++_tokens);
    return {200, Json{{"account",
                       {{"isNew", isNew},
                        {"loginTypeID", account->credential["loginTypeID"]},
                        {"token", account->token},
                        {"uid", account->uid}}}}
                     .dump()};
}

Reply BackendServer::ChangePassword(const Json& body)
{
    for (Account& account : _accounts)
        if (account.credential == EmailCredential(body["email"], body["currentCredential"]))
        {
            account.credential["credential"] = body["newCredential"];
            return {};
        }
    return Refusal(401, "Unauthorized");
}

Reply BackendServer::DoActions(const Account& account, const Json& action)
{
    if (!action.is_object() || !action.contains("action"))
        return Refusal(400, "BadRequest");
    const std::string key = action.value("creationTimestamp", "") + "/" + action.value("deduplicationId", "");
    if (_actionKeys.insert(key).second)
        _actions.push_back(action);
    const Json result = action["action"] == "FetchModelsAction" ? Json{{"models", account.models}} : Json::object();
    Json results = Json::array();
    for (std::size_t i = 0; i < action.value("inputs", Json::array()).size(); ++i)
        results.push_back({{"result", result.dump()}, {"seed", "7"}});
    return {200, Json{{"results", results}}.dump()};
}

BackendServer::Account* BackendServer::Session(const ReceivedRequest& request)
{
    const auto header = [&](const char* name)
    {
        const auto found = request.headers.find(name);
        return found == request.headers.end() ? std::string() : found->second;
    };
    for (Account& account : _accounts)
        if (account.uid == header("x-uid") && account.token == header("x-token") && !account.token.empty())
            return &account;
    return nullptr;
}
