#pragma once

#include "backend/sdk/util/text/TypeName.h"
#include "backend/sdk/util/threads/EventSource.h"

#include <any>
#include <map>
#include <memory>

namespace Morvo
{
class AbstractMorvoSigner;
class MorvoServiceClient;
struct WebServiceRequestEventArgs;

struct StreamTransferProgressArgs
{
    /// Since the last report.
    std::int64_t incrementTransferred;
    std::int64_t transferredBytes;
    /// -1 when it isn't known.
    std::int64_t totalBytes;
};

/// The base of what an operation is asked with.
class MorvoWebServiceRequest
{
public:
    virtual ~MorvoWebServiceRequest() = default;

    bool useVersion4Signing = false;
    /// Appended as it is, so it brings its own blank.
    std::string userAgentAddition;
    /// The caller's own notes, for its handlers.
    std::map<std::string, std::any> requestState;

    // Heard on the thread that makes the call.
    EventSource<const MorvoServiceClient&, WebServiceRequestEventArgs&> beforeRequestEvent;
    std::function<void(const MorvoServiceClient&, const StreamTransferProgressArgs&)> streamUploadProgressCallback;

    virtual std::string RequestName() const { return TypeName(typeid(*this)); }
    virtual bool Expect100Continue() const { return false; }
    virtual bool IncludeSHA256Header() const { return true; }
    /// None: the client's.
    virtual std::shared_ptr<AbstractMorvoSigner> CreateSigner() const { return nullptr; }
};
}
