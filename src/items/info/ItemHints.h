#pragma once

#include <string>

class BaseItemScript;
namespace Purchasing
{
struct StoreCost;
}

/// How the board sends the player to what is known about a kind of item.
namespace ItemHints
{
void ShowInCollection(BaseItemScript& kind, bool backCloses);
/// The item's icon, and its name after `text`, a text key, if there is one. A tap on it leads to it, or to its place in
/// the collection.
void PointTo(BaseItemScript& kind, const std::string& text);
/// What a tap on a price says that the player can't pay.
void TellMissing(const Purchasing::StoreCost& price);
}
