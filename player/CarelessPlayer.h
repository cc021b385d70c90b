#pragma once

#include <glm/vec2.hpp>
#include <random>

class DrivenGame;

/// Somebody who clicks, drags and scrolls at random, faster than anything can end. Most clicks go to a button or an
/// item, since those are where things can go wrong.
class CarelessPlayer
{
public:
    CarelessPlayer(DrivenGame& game, unsigned seed) : _game(game), _dice(seed) {}

    void Move();

private:
    glm::vec2 Anywhere();
    glm::vec2 AnyButton();
    glm::vec2 AnyItem();

    DrivenGame& _game;
    std::mt19937 _dice;
};
