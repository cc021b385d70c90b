#pragma once

#include <cstdint>
#include <future>
#include <optional>
#include <string>

namespace Morvo
{
/// The keys with which a request is signed.
class ImmutableCredentials
{
public:
    /// Throws for an empty key.
    ImmutableCredentials(std::string accessKey, std::string secretKey, std::string token = {});

    const std::string& AccessKey() const { return _accessKey; }
    const std::string& SecretKey() const { return _secretKey; }
    /// Only temporary keys have one.
    const std::string& Token() const { return _token; }
    bool UseToken() const { return !_token.empty(); }

    bool operator==(const ImmutableCredentials&) const = default;
    std::uint32_t GetHashCode() const;

private:
    std::string _accessKey;
    std::string _secretKey;
    std::string _token;
};

/// Where a client gets its keys before each attempt. Any thread may ask.
class MorvoCredentials
{
public:
    virtual ~MorvoCredentials() = default;

    /// With none, the request isn't signed.
    virtual std::optional<ImmutableCredentials> GetCredentials() = 0;
    /// The credentials must outlive the future.
    virtual std::future<std::optional<ImmutableCredentials>> GetCredentialsAsync();

protected:
    /// For a provider that checks its settings before it fetches.
    virtual void Validate() const {}
};

/// Keys that never change.
class BasicMorvoCredentials : public MorvoCredentials
{
public:
    /// Without an access key it holds none.
    BasicMorvoCredentials(std::string accessKey, std::string secretKey);

    std::optional<ImmutableCredentials> GetCredentials() override { return _credentials; }

    bool operator==(const BasicMorvoCredentials& other) const { return _credentials == other._credentials; }
    std::uint32_t GetHashCode() const { return _credentials ? _credentials->GetHashCode() : 0; }

private:
    std::optional<ImmutableCredentials> _credentials;
};

/// Temporary keys that somebody else has fetched.
class SessionMorvoCredentials : public MorvoCredentials
{
public:
    SessionMorvoCredentials(std::string accessKey, std::string secretKey, std::string token);

    std::optional<ImmutableCredentials> GetCredentials() override { return _lastCredentials; }

    bool operator==(const SessionMorvoCredentials& other) const { return _lastCredentials == other._lastCredentials; }
    std::uint32_t GetHashCode() const { return _lastCredentials.GetHashCode(); }

private:
    ImmutableCredentials _lastCredentials;
};

/// A client with these asks for no keys and signs nothing.
class AnonymousMorvoCredentials : public MorvoCredentials
{
public:
    std::optional<ImmutableCredentials> GetCredentials() override;
};
}
