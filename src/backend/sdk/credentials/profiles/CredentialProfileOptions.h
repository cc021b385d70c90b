#pragma once

#include <string>

namespace Morvo
{
/// What a profile says about its credentials. Which of these are filled in decides its type.
struct CredentialProfileOptions
{
    std::string accessKey = {};
    std::string credentialSource = {};
    std::string endpointName = {};
    std::string externalID = {};
    std::string mfaSerial = {};
    std::string roleArn = {};
    std::string roleSessionName = {};
    std::string secretKey = {};
    std::string sourceProfile = {};
    std::string token = {};
    std::string userIdentity = {};
    std::string credentialProcess = {};
    std::string webIdentityTokenFile = {};

    bool operator==(const CredentialProfileOptions&) const = default;
};
}
