#pragma once

#include "backend/LoopbackServer.h"
#include "backend/sdk/SdkTest.h"
#include "backend/sdk/credentials/providers/FallbackCredentialsFactory.h"
#include "backend/sdk/credentials/regions/FallbackRegionFactory.h"
#include "backend/sdk/util/CryptoUtil.h"
#include "backend/sdk/util/metadata/ComputeInstanceMetadata.h"
#include "backend/sdk/util/settings/PersistenceManager.h"
#include "backend/sdk/util/settings/UserCrypto.h"
#include "backend/sdk/util/system/UserFiles.h"

namespace Morvo
{
/// The SDK with an empty home folder, and with nothing remembered of an earlier test.
class CredentialsTest : public SdkTest
{
protected:
    CredentialsTest()
    {
        CreatePrivateFolder(home);
        variables["HOME"] = home;
        variables["Morvo_COMPUTE_METADATA_DISABLED"] = "TRUE";
        Forget();
    }
    ~CredentialsTest() override
    {
        Forget();
        std::filesystem::remove_all(home);
    }

    std::string Put(const std::string& file, std::string_view text) const
    {
        WritePrivateFile(home / file, text);
        return home / file;
    }
    std::string Contents(const std::string& file) const { return ReadUserFile(home / file).value_or("no file"); }

    bool IsPrivate(const std::string& file) const
    {
        using std::filesystem::perms;
        return (status(home / file).permissions() & (perms::group_all | perms::others_all)) == perms::none;
    }

    /// Stands in for a platform that can protect a user's secrets.
    static void ProtectSecrets()
    {
        struct Hex : IUserCrypto
        {
            std::string Encrypt(const std::string& text) override { return ToHex("#" + text, true); }
            std::string Decrypt(const std::string& text) override { return HexStringToBytes(text).substr(1); }
        };
        UserCrypto::Use(std::make_shared<Hex>());
    }

    /// Classes and messages of a failure and all its inner ones.
    template<class Work>
    static std::string WholeFailureOf(Work work)
    {
        try
        {
            work();
            return "nothing failed";
        }
        catch (const std::exception& failure)
        {
            return FailureText(failure);
        }
    }

    static std::string KeysOf(MorvoCredentials& credentials)
    {
        const auto keys = credentials.GetCredentials().value();
        return keys.AccessKey() + " " + keys.SecretKey() + (keys.UseToken() ? " " + keys.Token() : "");
    }

    const std::filesystem::path home = std::filesystem::temp_directory_path() / ("fenwoble-home-" + NewUuid());

private:
    static void Forget()
    {
        UserCrypto::Use(nullptr);
        PersistenceManager::Reset();
        FallbackCredentialsFactory::Reset();
        FallbackRegionFactory::Reset();
        ComputeInstanceMetadata::ClearTokenFlag();
    }
};
}
