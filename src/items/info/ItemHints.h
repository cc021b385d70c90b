#pragma once

#include <string>

class BaseItemScript;

/// How the board sends the player to what is known about a kind of item.
namespace ItemHints
{
void ShowInCollection(BaseItemScript& kind, bool backCloses);
/// A short word with the item's icon; a tap on it opens the collection there. `text` is a text key.
void PointTo(BaseItemScript& kind, const std::string& text);
}
