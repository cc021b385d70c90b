#pragma once

#include "backend/sdk/credentials/MorvoCredentials.h"

#include <memory>
#include <mutex>
#include <thread>

namespace Morvo
{
/// The keys of this virtual machine's first role, which a thread renews every two minutes, so that no request waits.
class DefaultInstanceProfileMorvoCredentials : public MorvoCredentials
{
public:
    /// Throws when the instance-metadata service is switched off.
    static std::shared_ptr<DefaultInstanceProfileMorvoCredentials> Instance();

    /// Fetches only when the last renewal has failed.
    std::optional<ImmutableCredentials> GetCredentials() override;

    /// Ends the renewals. The next Instance is a new one.
    void Dispose();

private:
    DefaultInstanceProfileMorvoCredentials();

    void RenewCredentials(std::stop_token stop);
    void Keep(std::optional<ImmutableCredentials> credentials);

    std::mutex _lock;
    std::optional<ImmutableCredentials> _lastRetrievedCredentials;
    std::jthread _renewals;
};
}
