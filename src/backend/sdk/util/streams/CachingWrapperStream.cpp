#include "backend/sdk/util/streams/CachingWrapperStream.h"

#include "backend/sdk/runtime/MorvoConfigs.h"

namespace Morvo
{
std::size_t CachingWrapperStream::Read(std::span<char> buffer)
{
    const std::size_t count = baseStream->Read(buffer);
    const std::size_t room = _cacheLimit ? std::size_t(std::max(*_cacheLimit, 0)) - _allReadBytes.size() : count;
    _allReadBytes.append(buffer.data(), std::min(count, room));
    return count;
}

std::string CachingWrapperStream::LoggableReadBytes() const
{
    return _allReadBytes.substr(
        0, std::size_t(_cacheLimit.value_or(MorvoConfigs::Snapshot()->loggingConfig.logResponsesSizeLimit)));
}
}
