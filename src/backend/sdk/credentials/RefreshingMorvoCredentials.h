#pragma once

#include "backend/sdk/credentials/MorvoCredentials.h"
#include "backend/sdk/util/Time.h"

#include <atomic>
#include <mutex>

namespace Morvo
{
/// The base of keys that expire. One caller fetches new ones; the others wait for it and get the same.
class RefreshingMorvoCredentials : public MorvoCredentials
{
public:
    struct CredentialsRefreshState
    {
        ImmutableCredentials credentials;
        Instant expiration;

        bool IsExpiredWithin(Duration preemptExpiryTime) const
        {
            return CorrectedUtcNow() > expiration - preemptExpiryTime;
        }
    };

    /// A failed refresh reaches the caller; the next call tries again.
    std::optional<ImmutableCredentials> GetCredentials() override;
    std::future<std::optional<ImmutableCredentials>> GetCredentialsAsync() override;

    /// How long before their end the keys are renewed.
    Duration PreemptExpiryTime() const { return _preemptExpiryTime; }
    void SetPreemptExpiryTime(Duration value);

    /// Whether the next call would fetch.
    bool ShouldUpdate() const { return ShouldUpdateState(CurrentState()); }
    virtual void ClearCredentials();

protected:
    virtual std::optional<CredentialsRefreshState> GenerateNewCredentials() = 0;

    /// Its expiration has the margin taken off.
    std::optional<CredentialsRefreshState> CurrentState() const;

private:
    bool ShouldUpdateState(const std::optional<CredentialsRefreshState>& state) const;
    CredentialsRefreshState UpdateToGeneratedCredentials(std::optional<CredentialsRefreshState> state) const;

    std::mutex _refreshLock;
    mutable std::mutex _stateLock;
    std::optional<CredentialsRefreshState> _currentState;
    std::atomic<Duration> _preemptExpiryTime{Duration()};
};
}
