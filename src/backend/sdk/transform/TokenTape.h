#pragma once

#include <algorithm>
#include <cstdint>
#include <cstring>
#include <deque>
#include <optional>
#include <string>
#include <string_view>

namespace Morvo
{
/// The tokens of a document, between a parser that pushes them and a reader that pulls. They are packed into blocks,
/// which go when they have been read, so that no document needs much more than its own size.
class TokenTape
{
public:
    /// No service nests more deeply; readers that call themselves for each level rely on it.
    static constexpr int deepestNesting = 128;

    struct Token
    {
        int kind;
        /// Valid until the next token is read.
        std::string_view text;
    };

    void Append(int kind, std::string_view text = {})
    {
        const auto size = std::uint32_t(text.size());
        const std::size_t room = 1 + sizeof size + text.size();
        if (_blocks.empty() || _blocks.back().capacity() - _blocks.back().size() < room)
            _blocks.emplace_back().reserve(std::max(room, usualBlock));
        _blocks.back().append(1, char(kind)).append(reinterpret_cast<const char*>(&size), sizeof size).append(text);
    }

    bool IsAtFirstToken() const { return !_hasBegun && !_blocks.empty(); }

    std::optional<Token> Next()
    {
        if (!_blocks.empty() && _position == _blocks.front().size())
        {
            _blocks.pop_front();
            _position = 0;
        }
        if (_blocks.empty())
            return {};
        _hasBegun = true;
        const std::string_view block = _blocks.front();
        std::uint32_t size;
        std::memcpy(&size, &block[_position + 1], sizeof size);
        const Token token{block[_position], block.substr(_position + 1 + sizeof size, size)};
        _position += 1 + sizeof size + size;
        return token;
    }

    /// Why the tokens end before the document does; empty when it is whole.
    std::string mistake;

private:
    static constexpr std::size_t usualBlock = 1 << 16;

    std::deque<std::string> _blocks;
    std::size_t _position = 0; // in the first one
    bool _hasBegun = false;
};
}
