/*
 * Offers three signers behind the common interface. None has fields of its own: what a signing
 * needs comes in as arguments. Each pairs its way of signing with the protocol it reports, so the
 * one that works on parameters names the query string and the one that works on headers names
 * REST.
 */
#pragma once

#include "backend/sdk/auth/AbstractMorvoSigner.h"

namespace Morvo
{
/// Version 2: signs the parameters, and adds the signature to them.
class QueryStringSigner : public AbstractMorvoSigner
{
public:
    void Sign(DefaultRequest& request, const ClientConfig& clientConfig, RequestMetrics& metrics,
              const std::string& accessKeyId, const std::string& secretAccessKey) const override;
    ClientProtocol Protocol() const override { return ClientProtocol::QueryStringProtocol; }
};

/// Signs nothing but the date.
class EdgeCacheSigner : public AbstractMorvoSigner
{
public:
    void Sign(DefaultRequest& request, const ClientConfig& clientConfig, RequestMetrics& metrics,
              const std::string& accessKeyId, const std::string& secretAccessKey) const override;
    ClientProtocol Protocol() const override { return ClientProtocol::RestProtocol; }
};

// Leaves the request as it is and ignores the keys, so empty ones are no error here.
class NullSigner : public AbstractMorvoSigner
{
public:
    void Sign(DefaultRequest&, const ClientConfig&, RequestMetrics&, const std::string&,
              const std::string&) const override
    {
    }
    ClientProtocol Protocol() const override { return ClientProtocol::Unknown; }
};
}
