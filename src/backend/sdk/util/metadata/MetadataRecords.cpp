#include "backend/sdk/util/metadata/MetadataRecords.h"

#include "backend/sdk/util/text/JsonDocument.h"

namespace Morvo
{
namespace
{
SecurityBase ReadSecurityBase(const JsonDocument& json)
{
    return {TextMember(json, "Code"), TextMember(json, "Message"), InstantMember(json, "LastUpdated")};
}
}

RoleInstanceProfileMetadata RoleInstanceProfileMetadata::Parse(std::string_view text)
{
    const JsonDocument json = ParseJsonObject(text);
    return {ReadSecurityBase(json), TextMember(json, "InstanceProfileArn"), TextMember(json, "InstanceProfileId")};
}

RoleSecurityCredentialMetadata RoleSecurityCredentialMetadata::Parse(std::string_view text)
{
    const JsonDocument json = ParseJsonObject(text);
    return {ReadSecurityBase(json),          TextMember(json, "Type"),
            TextMember(json, "AccessKeyId"), TextMember(json, "SecretAccessKey"),
            TextMember(json, "Token"),       InstantMember(json, "Expiration"),
            TextMember(json, "RoleArn")};
}
}
