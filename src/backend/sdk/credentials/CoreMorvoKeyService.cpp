/*
 * Gets the real key service at the first call and hands out the same one afterwards.
 */
#include "backend/sdk/credentials/CoreMorvoKeyService.h"

#include "backend/sdk/runtime/ServiceClientHelpers.h"

namespace Morvo
{
ICoreMorvoKeyService& CoreMorvoKeyService::WrappedClient()
{
    // Held while the client is made, so that threads calling at once share one; the calls on it
    // run outside the lock.
    std::scoped_lock guard(_wrappedClientLock);
    try
    {
        if (!_wrappedClient)
            _wrappedClient = ServiceClientHelpers::CreateServiceFromAssembly<ICoreMorvoKeyService>(
                assemblyName, clientName, _existingClient);
        return *_wrappedClient;
    }
    catch (const std::exception&)
    {
        // When creation throws, _wrappedClient is still null, so the next call tries again; the
        // cause travels along as the current exception.
        throw InvalidOperationException(fmt::format("Error instantiating {0} from assembly {1}.  The assembly and "
                                                    "class must be available at runtime in order to use {2}.",
                                                    clientName, assemblyName, _feature),
                                        std::current_exception());
    }
}
}
