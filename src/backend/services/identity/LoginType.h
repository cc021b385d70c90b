#pragma once

#include "backend/sdk/util/text/ConstantClass.h"

#include <ranges>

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

/// A login type as the wire names it.
struct LoginTypeId : Morvo::ConstantClass<LoginTypeId>
{
    using ConstantClass::ConstantClass;

    static constexpr auto declared = loginTypeNames | std::views::values;

    std::string Text() const { return ToString(); }
};
