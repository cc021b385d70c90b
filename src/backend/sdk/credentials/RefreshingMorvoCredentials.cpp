/*
 * Caches expiring keys and replaces them when they are asked for after their stored end.
 * GetCredentials takes the current state, has a subclass generate a new one if needed, and stores
 * that with the margin already subtracted. _refreshLock lets one fetch run at a time; _stateLock
 * guards the stored state for short moments only, and is taken second where both are needed.
 */
#include "backend/sdk/credentials/RefreshingMorvoCredentials.h"

#include "backend/sdk/runtime/Failures.h"
#include "backend/sdk/util/log/Logger.h"

namespace Morvo
{
std::optional<ImmutableCredentials> RefreshingMorvoCredentials::GetCredentials()
{
    // Held through the whole fetch: whoever waited here reads the state afterwards and finds the
    // new keys.
    std::scoped_lock refreshing(_refreshLock);
    auto state = CurrentState();
    if (ShouldUpdateState(state))
    {
        // If this throws, the stored state is left alone, and the next call tries again.
        state = UpdateToGeneratedCredentials(GenerateNewCredentials());
        std::scoped_lock guard(_stateLock);
        _currentState = state;
    }
    return state->credentials;
}

std::future<std::optional<ImmutableCredentials>> RefreshingMorvoCredentials::GetCredentialsAsync()
{
    return std::async(std::launch::async, [this] { return GetCredentials(); });
}

void RefreshingMorvoCredentials::SetPreemptExpiryTime(Duration value)
{
    if (value < value.zero())
        throw ArgumentOutOfRangeException("value", "PreemptExpiryTime cannot be negative");
    _preemptExpiryTime = value;
}

void RefreshingMorvoCredentials::ClearCredentials()
{
    std::scoped_lock guard(_stateLock);
    _currentState.reset();
}

auto RefreshingMorvoCredentials::CurrentState() const -> std::optional<CredentialsRefreshState>
{
    std::scoped_lock guard(_stateLock);
    return _currentState;
}

bool RefreshingMorvoCredentials::ShouldUpdateState(const std::optional<CredentialsRefreshState>& state) const
{
    if (!state)
        return true;
    // The margin is zero because a stored expiration has it off already.
    if (!state->IsExpiredWithin({}))
        return false;
    Logger::GetLogger<RefreshingMorvoCredentials>().InfoFormat(
        "Determined refreshing credentials should update. Expiration time: {0}, Current time: {1}",
        FormatISO8601Exactly(state->expiration + PreemptExpiryTime()), FormatISO8601Exactly(CorrectedUtcNow()));
    return true;
}

auto RefreshingMorvoCredentials::UpdateToGeneratedCredentials(std::optional<CredentialsRefreshState> state) const
    -> CredentialsRefreshState
{
    if (!state)
        throw MorvoClientException("Unable to generate temporary credentials");
    // Tests the true expiration, before the margin comes off, so only keys that have really ended
    // are refused.
    if (ShouldUpdateState(state))
        throw MorvoClientException(
            fmt::format("The retrieved credentials have already expired: Now = {0}, Credentials expiration = {1}",
                        FormatGeneral(CorrectedUtcNow()), FormatGeneral(state->expiration)));
    // Keys that end at 12:00 with a margin of 5 minutes are stored as ending at 11:55, and the
    // first call after that fetches.
    state->expiration -= PreemptExpiryTime();
    // Keys with 10 minutes left and a margin of 15 are past their stored end at once. They are
    // still returned, but the next call fetches again.
    if (ShouldUpdateState(state))
        Logger::GetLogger<RefreshingMorvoCredentials>().InfoFormat(
            "The preempt expiry time is set too high: Current time = {0}, Credentials expiry time = {1}, Preempt "
            "expiry time = {2}.",
            FormatGeneral(CorrectedUtcNow()), FormatGeneral(state->expiration), FormatDuration(PreemptExpiryTime()));
    return *std::move(state);
}
}
