#pragma once

#include "engine/scene/Routine.h"

class BaseItemScript;
class SceneManifestEntry;

/// What developers do to the level on which they are. Between two levels each of them does nothing.
namespace BoardCheats
{
/// Merges every three of a kind that the player could touch, kind after kind. Gives the seconds that it takes.
float _MergeAllItems();
/// Harvests what is ripe and stores what can be stored.
void _TapAllItems();
/// Both in turn, until the board stays as it is.
Routine PowerMerge();

/// Near the middle of the view. None for a pet, which moves in instead, and when no cell is free.
BaseItemScript* _CreateItem(const BaseItemScript& kind);
void CreateCustomer(const BaseItemScript& customer, BaseItemScript& wish);
void CreateWithMergeBonus(const BaseItemScript& kind);
void KillCustomers();

/// Without a film, and whatever is open.
void JumpTo(SceneManifestEntry& level);
/// Items and clouds are as on the first visit.
void ResetLevel();
}
