#pragma once

#include "Player.h"

#include <random>

/// Rich and impatient: takes gems from the practice shop, lifts every fog, mends, draws and buys as soon as the game
/// allows it, and waits for nothing that gems can finish.
class RichPlayer : public Player
{
public:
    RichPlayer(DrivenGame& game, unsigned seed) : Player(game), _dice(seed) {}

private:
    bool Whim() override;
    bool MakeRoom();
    bool FillThePurse();
    bool LiftAnyFog();
    bool MendAnything();
    bool DrawForGems();
    bool BuyAnything();
    bool FinishAnything();

    std::mt19937 _dice;
};

/// Is always somewhere else: sets out in the middle of everything, and takes rewards and hears news on the way.
class WanderingPlayer : public Player
{
public:
    WanderingPlayer(DrivenGame& game, unsigned seed) : Player(game), _dice(seed) {}

private:
    bool Whim() override;

    std::mt19937 _dice;
};
