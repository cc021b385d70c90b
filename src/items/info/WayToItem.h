#pragma once

class BaseItemScript;

/// The next step towards an item that the player lacks.
namespace WayToItem
{
/// What gives it, on the player's level: one that lies there, a producer or a chest; or what merges into it, if there
/// is enough of that, or comes from there in the same way. None when nothing does.
BaseItemScript* SourceHere(const BaseItemScript& kind);

/// Closes the windows and goes to one that lies there, or to what gives it at once and for nothing. False when there is
/// neither.
bool ShowAtHand(const BaseItemScript& kind);

/// Goes to what lies there and merges into it in the end; a producer that stands on another level is rather used there.
/// False when there is too little.
bool ShowPieces(const BaseItemScript& kind);

/// Closes the windows and goes to a thing of this kind that gives others. False when none is in reach.
bool ShowProducer(const BaseItemScript& kind);

/// Closes the windows and points at it in the market. False when it isn't sold today.
bool ShowOffer(const BaseItemScript& kind);

/// Closes the windows and shows the stove on which it is made, its source, the market that sells it today, or the level
/// where it is found. False, and nothing happens, when only the collection can help.
bool Show(const BaseItemScript& kind);
}
