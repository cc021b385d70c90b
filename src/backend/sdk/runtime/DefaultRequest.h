#pragma once

#include "backend/sdk/runtime/HttpMessage.h"
#include "backend/sdk/runtime/MorvoWebServiceRequest.h"
#include "backend/sdk/runtime/ParameterCollection.h"
#include "backend/sdk/util/http/Uri.h"
#include "backend/sdk/util/http/UrlEncoding.h"
#include "backend/sdk/util/text/Text.h"

namespace Morvo
{
class Morvo4SigningResult;
class RegionEndpoint;

/// A request as it goes on the wire. A marshaller makes it once for each call; the handlers complete it.
class DefaultRequest
{
public:
    /// `request` must outlive it.
    DefaultRequest(const MorvoWebServiceRequest& request, std::string serviceName);

    const MorvoWebServiceRequest* originalRequest;
    std::string serviceName;
    std::string requestName;
    /// From 2 on, the path may have labels.
    int marshallerVersion = 1;

    std::string httpMethod = "POST";
    std::optional<Uri> endpoint;
    const RegionEndpoint* alternateEndpoint = nullptr;
    std::string hostPrefix;
    std::string resourcePath;
    PathResources pathResources;
    std::map<std::string, std::optional<std::string>, LessIgnoringCase> subResources;
    ParameterCollection parameters;
    /// Whether the parameters go into the address; else they are the body, unless there is another.
    bool useQueryString = false;
    HttpHeaders headers;

    std::optional<std::string> content;
    bool setContentFromParameters = false;
    const std::shared_ptr<Stream>& ContentStream() const { return _contentStream; }
    /// What is sent begins where the stream stands now.
    void SetContentStream(std::shared_ptr<Stream> stream);

    bool suppress404Exceptions = false;

    bool useVersion4Signing;
    bool useChunkEncoding = false;
    std::string canonicalResource;
    std::string canonicalResourcePrefix;
    std::optional<std::string> authenticationRegion;
    std::optional<std::string> determinedSigningRegion;
    /// The seed of the chunks' signatures.
    std::shared_ptr<const Morvo4SigningResult> morvo4SignerResult;

    /// By its method.
    bool MayContainRequestBody() const;
    /// Of what is sent of the stream, when it is known.
    std::optional<std::int64_t> ContentStreamLength() const;
    /// SHA-256 in lower-case hex, worked out once. None without a stream, or when it can't be read twice.
    std::optional<std::string> ComputeContentStreamHash();

    bool IsRequestStreamRewindable() const { return !_contentStream || _contentStream->CanSeek(); }
    void RewindContentStream();

    /// The whole address: endpoint, path and query.
    std::string ComposeUrl() const;

private:
    std::shared_ptr<Stream> _contentStream;
    std::int64_t _originalStreamPosition = 0;
    std::optional<std::string> _contentStreamHash;
};
}
