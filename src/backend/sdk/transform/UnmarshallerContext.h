#pragma once

#include "backend/sdk/runtime/WebResponseData.h"
#include "backend/sdk/transform/TokenTape.h"

namespace Morvo
{
class CachingWrapperStream;

/// An answer's body that is read token by token, once, and knows where in the document it is.
class UnmarshallerContext
{
public:
    /// `responseData` may be none, for a copy of a body. A refusal (`isException`) keeps all that is read, and
    /// `maintainResponseBody` as much as a log shows.
    UnmarshallerContext(std::shared_ptr<Stream> responseStream, bool maintainResponseBody,
                        std::shared_ptr<const WebResponseData> responseData, bool isException = false);
    virtual ~UnmarshallerContext() = default;
    UnmarshallerContext(const UnmarshallerContext&) = delete;

    /// False at the end. Throws InvalidDataException where the document breaks off or goes wrong.
    virtual bool Read() = 0;
    /// The current token's value; none for a null.
    virtual std::optional<std::string> ReadText() const = 0;
    virtual bool IsStartElement() const = 0;
    virtual bool IsEndElement() const = 0;

    /// Whether there is something to read, and nothing has been read yet.
    bool IsStartOfDocument() { return Tape().IsAtFirstToken(); }
    /// Whether the body has been taken for tokens.
    bool IsParsed() const { return _tape.has_value(); }
    const std::string& CurrentPath() const { return _path; }
    int CurrentDepth() const { return _depth; }

    /// Reads, and tells whether that is still at this depth or below.
    bool ReadAtDepth(int targetDepth) { return Read() && _depth >= targetDepth; }

    /// Whether the path ends so, in any case.
    bool TestExpression(std::string_view expression) const;
    /// Whether the path ends with these whole names, the first of which is at this depth.
    bool TestExpression(std::string_view expression, int startingStackDepth) const;

    /// For an answer whose body is handed on instead of being read as tokens.
    const std::shared_ptr<Stream>& BodyStream() const { return _stream; }
    /// What has been kept of the body.
    std::string ResponseBody() const;
    /// Empty when there is no such header.
    std::string Header(std::string_view name) const { return responseData ? responseData->headers.Get(name) : ""; }

    /// Reads the body to its end. Throws IOException when it isn't what the answer's checksum says.
    void ValidateCRC32IfAvailable();

    const std::shared_ptr<const WebResponseData> responseData;

protected:
    virtual TokenTape Parse(Stream& body) = 0;

    /// The body is parsed when the first token is asked for.
    TokenTape& Tape();
    /// None at the end of a whole document.
    std::optional<TokenTape::Token> NextToken();

    std::string _path;
    int _depth = 0;

private:
    class CrcStream;

    std::shared_ptr<Stream> _stream;
    std::shared_ptr<CachingWrapperStream> _wrappingStream;
    std::shared_ptr<CrcStream> _crcStream;
    std::optional<TokenTape> _tape;
};
}
