/*
 * Holds one HTTP request while it is being built, and derives its body's length and hash and its
 * final URL. The position of the stream when it is handed over counts as the start of the body,
 * and measuring, hashing and rewinding all refer to it. The endpoint must be set before the URL is
 * composed.
 */
#include "backend/sdk/runtime/DefaultRequest.h"

#include "backend/sdk/runtime/Failures.h"
#include "backend/sdk/util/CryptoUtil.h"

#include <fmt/format.h>

namespace Morvo
{
namespace
{
void RefuseBidi(const std::string& path, const std::string& text)
{
    if (HasBidiControlCharacters(text))
        throw MorvoClientException(
            fmt::format("Target resource path [{0}] has bidirectional characters, which are not supported.", path));
}
}

// Keeps the address of `request`, not a copy, so the caller's object must outlive the use of
// originalRequest.
DefaultRequest::DefaultRequest(const MorvoWebServiceRequest& request, std::string service)
    : originalRequest(&request), serviceName(std::move(service)), requestName(request.RequestName()),
      useVersion4Signing(request.useVersion4Signing)
{
    if (serviceName.empty())
        throw ArgumentNullException("serviceName");
}

void DefaultRequest::SetContentStream(std::shared_ptr<Stream> stream)
{
    _contentStream = std::move(stream);
    _originalStreamPosition = _contentStream && _contentStream->CanSeek() ? _contentStream->Position() : 0;
    // The cached hash belongs to the previous stream.
    _contentStreamHash.reset();
}

bool DefaultRequest::MayContainRequestBody() const
{
    const std::string method = ToUpper(httpMethod);
    return method != "GET" && method != "DELETE" && method != "HEAD";
}

std::optional<std::int64_t> DefaultRequest::ContentStreamLength() const
{
    const auto length = _contentStream ? _contentStream->Length() : std::nullopt;
    // Counts from the remembered start: a stream of 100 bytes handed over at position 20 has a
    // body of 80. A stream of unknown length gives none.
    return length ? std::optional(*length - _originalStreamPosition) : std::nullopt;
}

std::optional<std::string> DefaultRequest::ComputeContentStreamHash()
{
    // Computed once per stream. One that can't seek gives none, since hashing would use up the
    // body.
    if (!_contentStreamHash && _contentStream && _contentStream->CanSeek())
    {
        RewindContentStream();
        _contentStreamHash = ToHex(ComputeSHA256Hash(*_contentStream), true);
        // Hashing has read to the end; without this the body would be sent empty.
        RewindContentStream();
    }
    return _contentStreamHash;
}

void DefaultRequest::RewindContentStream()
{
    if (_contentStream)
        _contentStream->Seek(_originalStreamPosition);
}

std::string DefaultRequest::ComposeUrl() const
{
    if (!endpoint)
        throw InvalidOperationException("The request has no endpoint");
    // The comparison counts as 0 or 1, so at most one leading slash goes: "/a/b" becomes "a/b",
    // "//a" becomes "/a".
    std::string path = resourcePath.substr(resourcePath.starts_with('/'));
    RefuseBidi(path, path);
    if (marshallerVersion >= 2)
    {
        // Checks the values before they are merged into the path, since the test above saw only
        // the template.
        for (const auto& [label, value] : pathResources)
            RefuseBidi(path, value);
        path = ResolveResourcePath(path, pathResources);
    }
    else
        path = ProtectEncodedSlashUrlEncode(path, true);

    std::vector<std::string> query;
    // An entry without a value adds its bare name, with no "=". These entries come before the
    // ordinary parameters.
    for (const auto& [name, value] : subResources)
        query.push_back(value ? name + "=" + UrlEncode(*value, false) : name);
    if (useQueryString && !parameters.IsEmpty())
        query.push_back(GetParametersAsString(parameters));

    // A slash is inserted only when neither side has one, so a path that still begins with a slash
    // keeps it.
    const std::string base = endpoint->AbsoluteUri();
    return base + (base.ends_with('/') || path.starts_with('/') ? "" : "/") + path +
           (query.empty() ? "" : "?" + Join(query, "&"));
}
}
