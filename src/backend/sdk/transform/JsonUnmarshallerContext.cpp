#include "backend/sdk/transform/JsonUnmarshallerContext.h"

#include "backend/sdk/runtime/Failures.h"
#include "backend/sdk/util/text/Enums.h"

#include <nlohmann/json.hpp>
#include <utility>

namespace Morvo
{
namespace
{
/// The body as the parser wants it.
class StreamBuffer : public std::streambuf
{
public:
    explicit StreamBuffer(Stream& stream) : _stream(stream) {}

    int firstCharacter = -1; // that is no white space

private:
    int_type underflow() override
    {
        setg(_bytes, _bytes, _bytes + _stream.Read(_bytes));
        if (const auto text = Trim({gptr(), egptr()}); firstCharacter < 0 && !text.empty())
            firstCharacter = static_cast<unsigned char>(text.front());
        return gptr() == egptr() ? traits_type::eof() : traits_type::to_int_type(*gptr());
    }

    Stream& _stream;
    char _bytes[8192];
};

class JsonRecorder : public nlohmann::json_sax<nlohmann::json>
{
public:
    TokenTape tape;

    bool start_object(std::size_t) override { return Open(JsonToken::ObjectStart); }
    bool start_array(std::size_t) override { return Open(JsonToken::ArrayStart); }
    bool end_object() override { return Close(JsonToken::ObjectEnd); }
    bool end_array() override { return Close(JsonToken::ArrayEnd); }
    bool key(string_t& name) override { return Record(JsonToken::PropertyName, name); }
    bool string(string_t& value) override { return Record(JsonToken::String, value); }
    bool number_integer(number_integer_t value) override { return RecordWhole(value); }
    bool number_unsigned(number_unsigned_t value) override { return RecordWhole(value); }
    bool number_float(number_float_t value, const string_t&) override
    {
        return Record(JsonToken::Double, ToUpper(fmt::to_string(value)));
    }
    bool boolean(bool value) override { return Record(JsonToken::Boolean, value ? "True" : "False"); }
    bool null() override { return Record(JsonToken::Null); }
    bool binary(binary_t&) override { return false; }

    // The library's own text would quote the body, secrets and all.
    bool parse_error(std::size_t position, const std::string&, const nlohmann::json::exception&) override
    {
        tape.mistake = fmt::format("The body is no whole JSON text from byte {} on.", position);
        return false;
    }

private:
    bool Record(JsonToken kind, std::string_view text = {})
    {
        tape.Append(int(kind), text);
        return true;
    }

    bool RecordWhole(auto value)
    {
        const JsonToken kind = std::in_range<std::int32_t>(value)    ? JsonToken::Int
                               : std::in_range<std::uint32_t>(value) ? JsonToken::UInt
                               : std::in_range<std::int64_t>(value)  ? JsonToken::Long
                                                                     : JsonToken::ULong;
        return Record(kind, std::to_string(value));
    }

    bool Open(JsonToken kind)
    {
        if (++_depth <= TokenTape::deepestNesting)
            return Record(kind);
        tape.mistake = "The body is nested too deeply.";
        return false;
    }

    bool Close(JsonToken kind)
    {
        --_depth;
        return Record(kind);
    }

    int _depth = 0;
};
}

TokenTape JsonUnmarshallerContext::Parse(Stream& body)
{
    StreamBuffer buffer(body);
    std::istream text(&buffer);
    JsonRecorder recorder;
    nlohmann::json::sax_parse(text, &recorder);
    _firstCharacter = buffer.firstCharacter;
    return _firstCharacter < 0 ? TokenTape() : std::move(recorder.tape);
}

bool JsonUnmarshallerContext::Read()
{
    if (std::exchange(_wasPeeked, false))
        return true;
    _currentToken.reset();
    const auto token = NextToken();
    if (!token)
        return false;
    _currentToken = JsonToken(token->kind);
    _text = token->text;
    UpdatePath();
    return true;
}

bool JsonUnmarshallerContext::Peek(JsonToken kind)
{
    _wasPeeked = Read();
    return _currentToken == kind;
}

int JsonUnmarshallerContext::Peek()
{
    Tape();
    return _firstCharacter;
}

JsonToken JsonUnmarshallerContext::CurrentTokenType() const
{
    if (!_currentToken)
        throw InvalidOperationException("There is no current token");
    return *_currentToken;
}

bool JsonUnmarshallerContext::HasText() const
{
    return _currentToken == JsonToken::PropertyName || _currentToken >= JsonToken::Int;
}

std::optional<std::string> JsonUnmarshallerContext::ReadText() const
{
    if (!HasText())
        throw MorvoClientException("We expected a VALUE token but got: " +
                                   (_currentToken ? NameOf(*_currentToken) : ""));
    return _currentToken == JsonToken::Null ? std::nullopt : std::optional<std::string>(_text);
}

bool JsonUnmarshallerContext::ReadStart(JsonToken kind)
{
    if (!Read() || _currentToken == JsonToken::Null)
        return false;
    if (_currentToken != kind)
        throw InvalidDataException(fmt::format("We expected {} but got: {}", NameOf(kind), NameOf(*_currentToken)));
    return true;
}

void JsonUnmarshallerContext::UpdatePath()
{
    switch (*_currentToken)
    {
    case JsonToken::ObjectStart:
    case JsonToken::ArrayStart:
        _stack.push_back({true, _path.size()});
        _path += '/';
        ++_depth;
        break;
    case JsonToken::PropertyName:
        _stack.push_back({false, _path.size()});
        _path += _text;
        break;
    case JsonToken::ObjectEnd:
    case JsonToken::ArrayEnd:
        PopSegment(true);
        --_depth;
        [[fallthrough]];
    default:
        PopSegment(false); // the name whose value has ended
    }
}

void JsonUnmarshallerContext::PopSegment(bool isDelimiter)
{
    if (_stack.empty() || _stack.back().isDelimiter != isDelimiter)
        return;
    _path.resize(_stack.back().start);
    _stack.pop_back();
}
}
