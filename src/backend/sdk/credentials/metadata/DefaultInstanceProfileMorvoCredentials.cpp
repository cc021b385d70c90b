/*
 * Keeps one process-wide provider whose keys come from the machine's metadata service. A
 * background loop fetches them about every two minutes and stores them through Keep;
 * GetCredentials hands out the stored ones, or fetches for itself when there are none. One lock
 * guards the single instance, another the keys. Dispose clears the instance, after which Instance
 * makes a new one.
 */
#include "backend/sdk/credentials/metadata/DefaultInstanceProfileMorvoCredentials.h"

#include "backend/sdk/credentials/metadata/URIBasedRefreshingCredentialHelper.h"
#include "backend/sdk/runtime/Failures.h"
#include "backend/sdk/util/log/Logger.h"
#include "backend/sdk/util/metadata/ComputeInstanceMetadata.h"
#include "backend/sdk/util/system/Environment.h"

namespace Morvo
{
namespace
{
struct SingleInstance
{
    std::mutex lock;
    std::shared_ptr<DefaultInstanceProfileMorvoCredentials> credentials;

    static SingleInstance& Get()
    {
        // Never deleted, so lock and pointer still exist while the process's statics are being
        // destroyed.
        static auto& single = *new SingleInstance;
        return single;
    }
};

ImmutableCredentials FetchFirstRolesKeys(std::stop_token stop)
{
    const auto roles = ComputeInstanceMetadata::RoleSecurityCredentials(std::move(stop));
    if (!roles)
        throw MorvoServiceException("Unable to get role security credentials from Compute Instance Metadata Service.");
    if (roles->empty() || roles->front().first.empty())
        throw MorvoServiceException("Unable to get Compute instance role from Compute Instance Metadata Service.");
    const auto& [role, keys] = roles->front();
    if (keys.accessKeyId.empty() || keys.secretAccessKey.empty())
        throw MorvoServiceException("Unable to get credentials for role \"" + role +
                                    "\" from Compute Instance Metadata Service.");
    return {keys.accessKeyId, keys.secretAccessKey, keys.token};
}
}

std::shared_ptr<DefaultInstanceProfileMorvoCredentials> DefaultInstanceProfileMorvoCredentials::Instance()
{
    CheckIsIMDSEnabled();
    SingleInstance& single = SingleInstance::Get();
    std::scoped_lock guard(single.lock);
    // Registered once, at the first call. Exit handlers run in reverse order with the destructors
    // of statics, so this one runs before statics built earlier are gone.
    [[maybe_unused]] static const int endsBeforeTheStatics = std::atexit(
        []
        {
            // The copy keeps the object alive until Dispose has returned.
            if (const auto last = SingleInstance::Get().credentials)
                last->Dispose();
        });
    if (!single.credentials)
        single.credentials.reset(new DefaultInstanceProfileMorvoCredentials);
    return single.credentials;
}

DefaultInstanceProfileMorvoCredentials::DefaultInstanceProfileMorvoCredentials()
    : _renewals([this](std::stop_token stop) { RenewCredentials(stop); })
{
}

std::optional<ImmutableCredentials> DefaultInstanceProfileMorvoCredentials::GetCredentials()
{
    CheckIsIMDSEnabled();
    // The lock is released before the fetch below, so a slow service doesn't hold up Keep; callers
    // that find nothing may each fetch.
    if (std::scoped_lock guard(_lock); _lastRetrievedCredentials)
        return _lastRetrievedCredentials;
    const ImmutableCredentials fetched = FetchFirstRolesKeys({});
    Keep(fetched);
    return fetched;
}

void DefaultInstanceProfileMorvoCredentials::Dispose()
{
    SingleInstance& single = SingleInstance::Get();
    std::scoped_lock guard(single.lock);
    // A second call, or one on an instance already replaced, does nothing.
    if (single.credentials.get() != this)
        return;
    // Comes before the reset because the loop uses the object's members.
    _renewals = {};
    single.credentials.reset();
}

void DefaultInstanceProfileMorvoCredentials::RenewCredentials(std::stop_token stop)
{
    constexpr std::chrono::minutes refreshRate(2);
    const Logger logger = Logger::GetLogger<DefaultInstanceProfileMorvoCredentials>();
    while (!stop.stop_requested())
    {
        try
        {
            Keep(FetchFirstRolesKeys(stop));
        }
        catch (const OperationCanceledException& failure)
        {
            // The stored keys stay: a cancelled fetch says nothing against them.
            logger.Error(failure, "RenewCredentials task canceled");
        }
        catch (const std::exception& failure)
        {
            // Drops the old keys, so the next GetCredentials fetches for itself and its caller
            // sees any failure.
            Keep({});
            logger.Error(failure, "Failed to retrieve credentials from Compute Instance Metadata Service.");
        }
        try
        {
            // A stop request cuts the wait short by an exception, swallowed below; the loop's
            // condition then ends it.
            Sleep(refreshRate, stop);
        }
        catch (const OperationCanceledException&)
        {
        }
    }
}

void DefaultInstanceProfileMorvoCredentials::Keep(std::optional<ImmutableCredentials> credentials)
{
    std::scoped_lock guard(_lock);
    _lastRetrievedCredentials = std::move(credentials);
}
}
