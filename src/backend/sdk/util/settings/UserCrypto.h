#pragma once

#include <memory>
#include <string>

namespace Morvo
{
/// A platform's protection of texts, which only the same user can undo.
class IUserCrypto
{
public:
    virtual ~IUserCrypto() = default;
    virtual std::string Encrypt(const std::string& text) = 0;
    virtual std::string Decrypt(const std::string& text) = 0;
};

/// Desktop Linux has no such protection: unless a program brings one, nothing can be protected, and so no secret is
/// stored.
class UserCrypto
{
public:
    static void Use(std::shared_ptr<IUserCrypto> protection);

    /// Tried out once.
    static bool IsUserCryptAvailable();

    static std::string Encrypt(const std::string& text);
    static std::string Decrypt(const std::string& text);
};
}
