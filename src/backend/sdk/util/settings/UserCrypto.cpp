#include "backend/sdk/util/settings/UserCrypto.h"

#include "backend/sdk/util/Failure.h"
#include "backend/sdk/util/log/Logger.h"

#include <mutex>
#include <optional>

namespace Morvo
{
namespace
{
std::recursive_mutex protectionLock;
std::shared_ptr<IUserCrypto> userProtection;
std::optional<bool> isUserCryptAvailable;

IUserCrypto& Protection()
{
    if (!userProtection)
        throw NotSupportedException("This platform has no per-user data protection.");
    return *userProtection;
}

bool TryOutProtection()
{
    try
    {
        Protection().Encrypt("test");
        return true;
    }
    catch (const std::exception& failure)
    {
        Logger::GetLogger<UserCrypto>().InfoFormat(
            "UserCrypto is not supported.  This may be due to use of a non-Windows operating system or Windows Nano "
            "Server, or the current user account may not have its profile loaded. {0}",
            failure.what());
        return false;
    }
}
}

void UserCrypto::Use(std::shared_ptr<IUserCrypto> protection)
{
    std::scoped_lock guard(protectionLock);
    userProtection = std::move(protection);
    isUserCryptAvailable.reset();
}

bool UserCrypto::IsUserCryptAvailable()
{
    std::scoped_lock guard(protectionLock);
    if (!isUserCryptAvailable)
        isUserCryptAvailable = TryOutProtection();
    return *isUserCryptAvailable;
}

std::string UserCrypto::Encrypt(const std::string& text)
{
    std::scoped_lock guard(protectionLock);
    return Protection().Encrypt(text);
}

std::string UserCrypto::Decrypt(const std::string& text)
{
    std::scoped_lock guard(protectionLock);
    return Protection().Decrypt(text);
}
}
