#pragma once

#include "backend/sdk/util/streams/Stream.h"

namespace Morvo
{
/// Keeps what is read through it, for the log and for reading a refusal twice.
class CachingWrapperStream : public WrapperStream
{
public:
    explicit CachingWrapperStream(std::shared_ptr<Stream> baseStream, std::optional<int> cacheLimit = {})
        : WrapperStream(std::move(baseStream)), _cacheLimit(cacheLimit)
    {
    }

    std::size_t Read(std::span<char> buffer) override;

    /// Up to the limit.
    const std::string& AllReadBytes() const { return _allReadBytes; }
    /// Without a limit of its own, up to that of the logging settings.
    std::string LoggableReadBytes() const;

private:
    const std::optional<int> _cacheLimit;
    std::string _allReadBytes;
};
}
