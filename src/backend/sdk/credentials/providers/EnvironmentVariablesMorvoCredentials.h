#pragma once

#include "backend/sdk/credentials/MorvoCredentials.h"

namespace Morvo
{
/// Keys from the process's variables, read anew at each call.
class EnvironmentVariablesMorvoCredentials final : public MorvoCredentials
{
public:
    /// Throws InvalidOperationException when they aren't set.
    EnvironmentVariablesMorvoCredentials() { GetCredentials(); }

    std::optional<ImmutableCredentials> GetCredentials() override;
};
}
