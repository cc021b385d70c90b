#include "backend/services/identity/UserIDData.h"

#include "engine/core/Files.h"
#include "engine/core/Salvage.h"

#include <nlohmann/json.hpp>

std::filesystem::path UserIDData::File()
{
    return Files::DataFolder() / "com.tindlevark.core" / "userid.json";
}

std::optional<UserIDData> UserIDData::LoadFromLocalStorage()
{
    const std::filesystem::path file = File();
    if (!std::filesystem::exists(file))
        return {};
    try
    {
        const Json json = Json::parse(Files::Read(file, 1 << 20).value_or(""));
        return UserIDData{json.value("LoginId", ""), LoginType(json.value("LoginType", 0)), json.value("UserID", ""),
                          json.value("Token", ""), json.value("TemporaryID", "")};
    }
    catch (const Json::exception&)
    {
        Salvage::SetAside(file);
        return {};
    }
}

void UserIDData::WriteToLocalStorage(const UserIDData& data)
{
    const Json json{{"LoginId", data.loginId},
                    {"LoginType", int(data.loginType)},
                    {"UserID", data.userID},
                    {"Token", data.token},
                    {"TemporaryID", data.temporaryID}};
    Files::Write(File(), json.dump(), true);
}

void UserIDData::DeleteFromLocalStorage()
{
    std::error_code ignored;
    std::filesystem::remove(File(), ignored);
}
