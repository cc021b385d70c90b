#pragma once

#include "engine/core/JsonReader.h"

/// How the account was found. The numbers stand in the identity file.
enum class LoginType
{
    None = 0,
    HashRandom = 1,
    HashIDFA = 2,
    HashIDFV = 3,
    Email = 4,
    Facebook = 5
};

/// Their names on the wire.
inline constexpr std::pair<LoginType, std::string_view> loginTypeNames[] = {{LoginType::HashRandom, "HashRandom"},
                                                                            {LoginType::HashIDFA, "HashIDFA"},
                                                                            {LoginType::HashIDFV, "HashIDFV"},
                                                                            {LoginType::Email, "Email"},
                                                                            {LoginType::Facebook, "Facebook"}};

/// A login type as the wire names it. Its case doesn't matter, and a text that this version doesn't know is kept.
class LoginTypeId
{
public:
    LoginTypeId() = default;
    explicit LoginTypeId(std::string text);

    const std::string& Text() const { return _text; }
    bool operator==(const LoginTypeId& other) const;

    void Read(const Json& json, JsonReader& reader);
    void Write(Json& json) const;

private:
    std::string _text;
};
