/*
 * Converts the player's identity to and from JSON and keeps it in one file in the game's own
 * folder. UserIDService loads it once at construction and writes the whole record again after
 * changes.
 */
#include "backend/services/identity/UserIDData.h"

#include "engine/core/Files.h"
#include "engine/core/Salvage.h"

#include <nlohmann/json.hpp>

std::filesystem::path UserIDData::File()
{
    return Files::OwnFolder("com.tindlevark.core") / "userid.json";
}

std::optional<UserIDData> UserIDData::FromText(const std::string& text)
{
    try
    {
        // A missing member takes its default, but a member of the wrong type, or a text that is no
        // object, throws and makes the whole text count as damaged.
        const Json json = Json::parse(text);
        return UserIDData{json.value("LoginId", ""), LoginType(json.value("LoginType", 0)), json.value("UserID", ""),
                          json.value("Token", ""), json.value("TemporaryID", "")};
    }
    catch (const Json::exception&)
    {
        return {};
    }
}

std::string UserIDData::ToText() const
{
    // The keys must match those in FromText. The login type is stored as its number, so Email is
    // written as 4.
    const Json json{{"LoginId", loginId},
                    {"LoginType", int(loginType)},
                    {"UserID", userID},
                    {"Token", token},
                    {"TemporaryID", temporaryID}};
    return json.dump();
}

std::optional<UserIDData> UserIDData::LoadFromLocalStorage()
{
    const std::filesystem::path file = File();
    if (!std::filesystem::exists(file))
        return {};
    const auto data = FromText(Files::Read(file, 1 << 20).value_or(""));
    if (!data)
        Salvage::SetAside(file);
    return data;
}

void UserIDData::WriteToLocalStorage(const UserIDData& data)
{
    Files::Write(File(), data.ToText(), true);
}

void UserIDData::DeleteFromLocalStorage()
{
    // With an error code, remove doesn't throw when the file is missing or can't be deleted.
    std::error_code ignored;
    std::filesystem::remove(File(), ignored);
}
