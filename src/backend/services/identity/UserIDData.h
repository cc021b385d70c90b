#pragma once

#include "backend/services/identity/LoginType.h"

#include <filesystem>
#include <optional>
#include <string>

/// Who plays on this device: the login id is all that the account can be found by again.
struct UserIDData
{
    std::string loginId;
    LoginType loginType = LoginType::None;
    std::string userID;
    std::string token;
    std::string temporaryID;

    /// None for a text that is damaged.
    static std::optional<UserIDData> FromText(const std::string& text);
    std::string ToText() const;
    bool operator==(const UserIDData&) const = default;

    bool HasValidIdentity() const { return loginType != LoginType::None && !loginId.empty(); }
    bool HasValidSession() const { return !userID.empty() && !token.empty(); }
    bool IsAccountLinked() const { return loginType == LoginType::Email || loginType == LoginType::Facebook; }

    /// None when nothing is stored. A file that can't be read is set aside, since it may hold the only way back.
    static std::optional<UserIDData> LoadFromLocalStorage();
    static void WriteToLocalStorage(const UserIDData& data);
    static void DeleteFromLocalStorage();

private:
    static std::filesystem::path File();
};
