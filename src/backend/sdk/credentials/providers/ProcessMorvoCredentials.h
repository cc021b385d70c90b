#pragma once

#include "backend/sdk/credentials/RefreshingMorvoCredentials.h"
#include "backend/sdk/util/Failure.h"
#include "backend/sdk/util/system/Process.h"

namespace Morvo
{
/// Unlike other failures it ends the search for credentials: who names a program wants its keys and no others.
struct ProcessMorvoCredentialException : Failure
{
    using Failure::Failure;
};

/// Keys that a program prints as JSON.
class ProcessMorvoCredentials : public RefreshingMorvoCredentials
{
public:
    /// A command line for the shell.
    explicit ProcessMorvoCredentials(std::string_view processCredentialInfo);

private:
    std::optional<CredentialsRefreshState> GenerateNewCredentials() override;
    CredentialsRefreshState StateOf(const ProcessExecutionResult& result) const;

    const ProcessStartInfo _processStartInfo;
};
}
