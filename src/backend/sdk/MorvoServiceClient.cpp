#include "backend/sdk/MorvoServiceClient.h"

namespace
{
/// A member that holds nothing isn't sent.
void DropUnset(Json& json)
{
    for (auto member = json.begin(); member != json.end();)
    {
        if (member->is_structured())
            DropUnset(*member);
        if (json.is_object() && (member->is_null() || (member->is_structured() && member->empty())))
            member = json.erase(member);
        else
            ++member;
    }
}
}

MorvoServiceClient::MorvoServiceClient(const ClientConfig& config, FailureKind otherFailure)
    : _otherFailure(otherFailure)
{
    config.Validate();
    _pipeline = std::make_shared<RuntimePipeline>(config);
}

std::string MorvoServiceClient::WriteBody(Json request)
{
    DropUnset(request);
    return request.dump(-1, ' ', false, Json::error_handler_t::replace);
}

void MorvoServiceClient::Fail(std::span<const FailureKind> known, FailureKind other, const ErrorResponse& error)
{
    const auto kind = std::find_if(known.begin(), known.end(), [&](const auto& k) { return k.code == error.code; });
    (kind == known.end() ? other : *kind).fail(error);
}
