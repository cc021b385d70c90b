#pragma once

#include <string>

/// Under which name stores and services know the game.
inline constexpr const char* bundleIdentifier = "com.tindlevark.gorm";

/// From which commit the game was built.
class GitUtil
{
public:
    /// Empty when the build doesn't tell.
    static std::string GitHash();
};

/// Whose work the game stands on.
class LicensesUtil
{
public:
    static std::string BundleLicenses();
};
