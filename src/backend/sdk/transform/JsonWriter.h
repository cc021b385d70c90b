#pragma once

#include <concepts>
#include <string>
#include <string_view>

namespace Morvo
{
/// Writes a JSON text token by token, without blanks.
class JsonWriter
{
public:
    void WriteObjectStart() { Open('{'); }
    void WriteObjectEnd() { Close('}'); }
    void WriteArrayStart() { Open('['); }
    void WriteArrayEnd() { Close(']'); }
    void WritePropertyName(std::string_view name);

    /// Bytes that are no UTF-8 become the replacement character.
    void Write(std::string_view text);
    void Write(double number);
    void Write(std::integral auto number)
    {
        if constexpr (std::same_as<decltype(number), bool>)
            WriteToken(number ? "true" : "false");
        else
            WriteToken(std::to_string(number));
    }

    const std::string& Text() const { return _text; }

private:
    void WriteToken(std::string_view token);
    void Open(char bracket);
    void Close(char bracket);

    std::string _text;
    bool _needsComma = false;
};
}
