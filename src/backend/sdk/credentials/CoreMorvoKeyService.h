#pragma once

#include <future>
#include <map>
#include <memory>
#include <mutex>
#include <string>

namespace Morvo
{
class MorvoServiceClient;

struct GenerateDataKeyResult
{
    /// To be used at once, and never stored.
    std::string keyPlaintext;
    /// The same key as the service has wrapped it.
    std::string keyCiphertext;
};

/// Makes keys for data, and unwraps them later. Unwrapping needs the context with which a key was made.
class ICoreMorvoKeyService
{
public:
    using EncryptionContext = std::map<std::string, std::string>;

    virtual ~ICoreMorvoKeyService() = default;

    virtual GenerateDataKeyResult GenerateDataKey(const std::string& keyID, const EncryptionContext& encryptionContext,
                                                  const std::string& keySpec) = 0;
    virtual std::string Decrypt(const std::string& ciphertextBlob, const EncryptionContext& encryptionContext) = 0;

    // The service must outlive the futures.
    std::future<GenerateDataKeyResult> GenerateDataKeyAsync(std::string keyID, EncryptionContext encryptionContext,
                                                            std::string keySpec)
    {
        return std::async(std::launch::async, [=, this] { return GenerateDataKey(keyID, encryptionContext, keySpec); });
    }
    std::future<std::string> DecryptAsync(std::string ciphertextBlob, EncryptionContext encryptionContext)
    {
        return std::async(std::launch::async, [=, this] { return Decrypt(ciphertextBlob, encryptionContext); });
    }
};

/// Key management with the settings and credentials of a client that exists already. The service's own client is no
/// part of the SDK: at the first call it is asked of ServiceClientHelpers by these names. Any thread may call.
class CoreMorvoKeyService : public ICoreMorvoKeyService
{
public:
    static constexpr char assemblyName[] = "MorvoSDK.KeyManagementService";
    static constexpr char clientName[] = "Morvo.KeyManagementService.MorvoKeyManagementServiceClient";

    /// `existingClient` must outlive it. `feature` is what the user is told can't work without the service.
    CoreMorvoKeyService(const MorvoServiceClient& existingClient, std::string feature)
        : _existingClient(existingClient), _feature(std::move(feature))
    {
    }

    GenerateDataKeyResult GenerateDataKey(const std::string& keyID, const EncryptionContext& encryptionContext,
                                          const std::string& keySpec) override
    {
        return WrappedClient().GenerateDataKey(keyID, encryptionContext, keySpec);
    }
    std::string Decrypt(const std::string& ciphertextBlob, const EncryptionContext& encryptionContext) override
    {
        return WrappedClient().Decrypt(ciphertextBlob, encryptionContext);
    }

private:
    ICoreMorvoKeyService& WrappedClient();

    const MorvoServiceClient& _existingClient;
    const std::string _feature;
    std::mutex _wrappedClientLock;
    std::shared_ptr<ICoreMorvoKeyService> _wrappedClient;
};
}
