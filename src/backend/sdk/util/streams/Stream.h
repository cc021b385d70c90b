#pragma once

#include <cstdint>
#include <functional>
#include <memory>
#include <optional>
#include <span>
#include <string>

namespace Morvo
{
/// Bytes that are read once from front to back; some streams can go back.
class Stream
{
public:
    virtual ~Stream() = default;

    /// Waits for at least one byte. Gives how many it read, 0 at the end.
    virtual std::size_t Read(std::span<char> buffer) = 0;

    /// For another thread: a read that waits, now or later, fails with OperationCanceledException.
    virtual void Interrupt() {}

    /// Of the whole stream, when it is known.
    virtual std::optional<std::int64_t> Length() const { return {}; }

    virtual bool CanSeek() const { return false; }
    /// Both throw NotSupportedException unless it can seek.
    virtual std::int64_t Position() const;
    virtual void Seek(std::int64_t position);

    /// More than `limit` bytes are an IOException: the other end decides how long a stream is.
    std::string ReadToEnd(std::size_t limit = largestInMemory);

    static constexpr std::size_t largestInMemory = 64u << 20;
};

class MemoryStream : public Stream
{
public:
    explicit MemoryStream(std::string bytes = {}) : _bytes(std::move(bytes)) {}

    std::size_t Read(std::span<char> buffer) override;
    std::optional<std::int64_t> Length() const override { return _bytes.size(); }
    bool CanSeek() const override { return true; }
    std::int64_t Position() const override { return std::int64_t(_position); }
    void Seek(std::int64_t position) override;

    const std::string& Bytes() const { return _bytes; }

private:
    std::string _bytes;
    std::size_t _position = 0;
};

/// The base of streams that stand in front of another. It forwards reading and the length; it doesn't seek.
class WrapperStream : public Stream
{
public:
    /// `name` is the wrapper's, for the failure when there is nothing to read from.
    explicit WrapperStream(std::shared_ptr<Stream> baseStream, const char* name = "WrapperStream");

    std::size_t Read(std::span<char> buffer) override { return baseStream->Read(buffer); }
    void Interrupt() override { baseStream->Interrupt(); }
    std::optional<std::int64_t> Length() const override { return baseStream->Length(); }

    const std::shared_ptr<Stream> baseStream;
};

/// More than `limit` bytes are an IOException.
class LimitedStream : public WrapperStream
{
public:
    explicit LimitedStream(std::shared_ptr<Stream> baseStream, std::size_t limit = largestInMemory)
        : WrapperStream(std::move(baseStream)), _limit(limit)
    {
    }

    std::size_t Read(std::span<char> buffer) override;

private:
    const std::size_t _limit;
    std::size_t _count = 0;
};

std::shared_ptr<MemoryStream> GenerateMemoryStreamFromString(std::string text);

/// The whole content in Base64.
std::string FromMemoryStream(const MemoryStream& stream);

/// Hands the rest of `source` to `destination`, piece by piece.
void CopyStream(Stream& source, const std::function<void(std::string_view)>& destination, int bufferSize = 8192);
}
