#pragma once

#include <cstdint>
#include <cstring>
#include <optional>
#include <string>
#include <string_view>

namespace Morvo
{
/// The tokens of a document, between a parser that pushes them and a reader that pulls. They are packed, so that no
/// document needs more than a few times its own size.
class TokenTape
{
public:
    /// No service nests more deeply; readers that call themselves for each level rely on it.
    static constexpr int deepestNesting = 128;

    struct Token
    {
        int kind;
        /// Valid for as long as the tape is and nothing is appended.
        std::string_view text;
    };

    void Append(int kind, std::string_view text = {})
    {
        const auto size = std::uint32_t(text.size());
        _bytes.append(1, char(kind)).append(reinterpret_cast<const char*>(&size), sizeof size).append(text);
    }

    bool IsAtFirstToken() const { return _position == 0 && !_bytes.empty(); }

    std::optional<Token> Next()
    {
        if (_position == _bytes.size())
            return {};
        std::uint32_t size;
        std::memcpy(&size, &_bytes[_position + 1], sizeof size);
        const Token token{_bytes[_position], std::string_view(_bytes).substr(_position + 1 + sizeof size, size)};
        _position += 1 + sizeof size + size;
        return token;
    }

    /// Why the tokens end before the document does; empty when it is whole.
    std::string mistake;

private:
    std::string _bytes;
    std::size_t _position = 0;
};
}
