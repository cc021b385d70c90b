#pragma once

#include <string>

/// A picture by name: an emoji ("🍅") or a drawing under content/Pictures ("Coin"). Empty shows nothing.
struct Sprite
{
    std::string name;

    explicit operator bool() const { return !name.empty(); }
    bool operator==(const Sprite&) const = default;
};
