#include "backend/sdk/transform/UnmarshallerContext.h"

#include "backend/sdk/runtime/MorvoConfigs.h"
#include "backend/sdk/runtime/WireHeaders.h"
#include "backend/sdk/util/CryptoUtil.h"
#include "backend/sdk/util/streams/CachingWrapperStream.h"

#include <algorithm>

namespace Morvo
{
class UnmarshallerContext::CrcStream : public WrapperStream
{
public:
    CrcStream(std::shared_ptr<Stream> baseStream, std::uint32_t announced)
        : WrapperStream(std::move(baseStream)), announced(announced)
    {
    }

    std::size_t Read(std::span<char> buffer) override
    {
        const std::size_t count = baseStream->Read(buffer);
        computed = ComputeCrc32({buffer.data(), count}, computed);
        return count;
    }

    const std::uint32_t announced;
    std::uint32_t computed = 0;
};

UnmarshallerContext::UnmarshallerContext(std::shared_ptr<Stream> responseStream, bool maintainResponseBody,
                                         std::shared_ptr<const WebResponseData> data, bool isException)
    : responseData(std::move(data)), _stream(std::move(responseStream))
{
    const int loggable = MorvoConfigs::Snapshot()->loggingConfig.logResponsesSizeLimit;
    if (isException || maintainResponseBody)
        _stream = _wrappingStream =
            std::make_shared<CachingWrapperStream>(_stream, isException ? std::nullopt : std::optional(loggable));

    // The checksum is that of the bytes as they were sent.
    const auto crc = TryParseNumber<std::uint32_t>(Header(WireHeaders::crc32));
    if (crc && TryParseNumber<std::int64_t>(Header(WireHeaders::contentLength)) &&
        Header(WireHeaders::contentEncoding).empty())
        _stream = _crcStream = std::make_shared<CrcStream>(_stream, *crc);
}

bool UnmarshallerContext::TestExpression(std::string_view expression) const
{
    return expression == "." || EndsWithIgnoringCase(_path, expression);
}

bool UnmarshallerContext::TestExpression(std::string_view expression, int startingStackDepth) const
{
    if (expression == ".")
        return true;
    if (!expression.starts_with('@'))
        startingStackDepth += int(std::count(expression.begin(), expression.end(), '/'));
    return startingStackDepth == _depth && _path.size() > expression.size() &&
           _path[_path.size() - expression.size() - 1] == '/' && EndsWithIgnoringCase(_path, expression);
}

std::string UnmarshallerContext::ResponseBody() const
{
    return _wrappingStream ? _wrappingStream->AllReadBytes() : "";
}

void UnmarshallerContext::ValidateCRC32IfAvailable()
{
    CopyStream(*_stream, [](std::string_view) {});
    if (_crcStream && _crcStream->computed != _crcStream->announced)
        throw IOException(
            "CRC value returned with response does not match the computed CRC value for the returned response body.");
}

TokenTape& UnmarshallerContext::Tape()
{
    if (!_tape)
    {
        LimitedStream body(_stream);
        _tape = Parse(body);
        CopyStream(body, [](std::string_view) {}); // what follows a mistake is told with a refusal
    }
    return *_tape;
}

std::optional<TokenTape::Token> UnmarshallerContext::NextToken()
{
    const auto token = Tape().Next();
    if (!token && !Tape().mistake.empty())
        throw InvalidDataException(Tape().mistake);
    return token;
}
}
