#pragma once

#include "backend/sdk/transform/UnmarshallerContext.h"

#include <boost/describe/enum.hpp>

namespace Morvo
{
BOOST_DEFINE_ENUM_CLASS(JsonToken, None, ObjectStart, PropertyName, ObjectEnd, ArrayStart, ArrayEnd, Int, UInt, Long,
                        ULong, Double, String, Boolean, Null)

/// Each open object and array adds a "/" to the path and one to the depth, and a name is on the path until its value
/// has been read: in {"results":[{"result":"x"}]} the inner name is at "/results//result", at depth 3.
class JsonUnmarshallerContext : public UnmarshallerContext
{
public:
    using UnmarshallerContext::UnmarshallerContext;

    bool Read() override;
    /// Whether the next token is of this kind. It is the current one from now on, and Read gives it once more.
    bool Peek(JsonToken kind);
    /// The body's first character that is no white space; -1 when there is none.
    int Peek();

    /// Throws when there is no current token.
    JsonToken CurrentTokenType() const;
    bool IsStartElement() const override { return _currentToken == JsonToken::ObjectStart; }
    bool IsEndElement() const override { return _currentToken == JsonToken::ObjectEnd; }
    /// Whether ReadText has something to say about the current token.
    bool HasText() const;
    /// Truth values read "True" and "False".
    std::optional<std::string> ReadText() const override;

    /// Reads the start of an object or array. False for a null or an empty body; anything else is a failure.
    bool ReadStart(JsonToken kind);

private:
    struct PathSegment
    {
        bool isDelimiter;
        std::size_t start;
    };

    TokenTape Parse(Stream& body) override;
    void UpdatePath();
    void PopSegment(bool isDelimiter);

    std::optional<JsonToken> _currentToken;
    std::string_view _text;
    bool _wasPeeked = false;
    int _firstCharacter = -1;
    std::vector<PathSegment> _stack;
};
}
