#pragma once

#include "engine/scene/Routine.h"

/// The models of an account that aren't on this device: it was played somewhere else, or they are lost here. Nothing is
/// played before they have come, since a new game's actions would overwrite them at the service.
class AccountGame
{
public:
    static bool IsElsewhere();
    static bool IsToBeChosen();
    /// Goes on when the models are here, or the player has chosen this device's. When they don't come, the player is
    /// told, and can only quit.
    static Routine Fetch();
    /// A model that can't be used here may be a good one at the service. If so, the game starts again and fetches it,
    /// and this doesn't go on.
    static Routine FetchLostModels();

    /// The form of a login, or the word that it has succeeded.
    static bool IsLoginOnScreen();
};
