#include "backend/sdk/util/settings/SettingsCollection.h"

#include "backend/sdk/util/CryptoUtil.h"
#include "backend/sdk/util/Failure.h"
#include "backend/sdk/util/settings/UserCrypto.h"
#include "backend/sdk/util/text/JsonDocument.h"

namespace Morvo
{
std::optional<std::string> ObjectSettings::Get(const std::string& key) const
{
    const auto found = _values.find(key);
    return found != _values.end() && found->second.isText ? std::optional(found->second.text) : std::nullopt;
}

std::vector<std::string> ObjectSettings::Keys() const
{
    std::vector<std::string> keys;
    for (const auto& entry : _values)
        keys.push_back(entry.first);
    return keys;
}

bool SettingsCollection::IsEncrypted(std::string_view key)
{
    constexpr std::string_view encryptedKeys[] = {"MorvoAccessKey",
                                                  "MorvoSecretKey",
                                                  "SessionToken",
                                                  "ExternalId",
                                                  "MfaSerial",
                                                  "SecretKeyRepository",
                                                  "ComputeInstanceUserName",
                                                  "ComputeInstancePassword",
                                                  "ProxyUsernameEncrypted",
                                                  "ProxyPasswordEncrypted",
                                                  "UserIdentity",
                                                  "RoleSession"};
    return std::ranges::find(encryptedKeys, key) != std::end(encryptedKeys);
}

SettingsCollection SettingsCollection::Parse(std::string_view json)
{
    SettingsCollection collection;
    collection.initializedEmpty = false;
    const JsonDocument document = ParseJsonObject(json);
    for (const auto& object : document.items())
    {
        if (!object.value().is_object())
            throw FormatException("The settings of " + object.key() + " are no object.");
        ObjectSettings& settings = collection[object.key()];
        for (const auto& member : object.value().items())
            if (!member.value().is_string())
                settings._values[member.key()] = {member.value().dump(), false};
            else if (IsEncrypted(member.key()) || IsEncrypted(object.key()))
                settings.Set(member.key(), UserCrypto::Decrypt(member.value()));
            else
                settings.Set(member.key(), member.value());
    }
    return collection;
}

std::string SettingsCollection::Persist() const
{
    JsonDocument document = JsonDocument::object();
    for (const auto& [uniqueKey, settings] : _objects)
    {
        JsonDocument& object = document[uniqueKey] = JsonDocument::object();
        for (const auto& [key, value] : settings._values)
            if (!value.isText)
                object[key] = ParseJsonDocument(value.text);
            else
                object[key] = IsEncrypted(key) || IsEncrypted(uniqueKey) ? UserCrypto::Encrypt(value.text) : value.text;
    }
    return document.dump(4);
}

ObjectSettings& SettingsCollection::operator[](const std::string& uniqueKey)
{
    return _objects.try_emplace(uniqueKey, uniqueKey).first->second;
}

ObjectSettings& SettingsCollection::NewObjectSettings(const std::string& uniqueKey)
{
    return _objects[uniqueKey] = ObjectSettings(uniqueKey);
}

ObjectSettings& SettingsCollection::NewObjectSettings()
{
    return NewObjectSettings(NewUuid());
}
}
