#pragma once

#include "Logged.h"
#include "items/model/BaseItemScript.h"
#include "progression/EconomyGame.h"

class GameLevel;
class GroundManager;

/// A small level in which everything is real: the items, the rules, the managers. Only the pictures are missing.
///
///     BaseItemScript& tomato = Place("Tomato", {0, 0});
///     Drop(tomato, {2, 0});
///     EXPECT_EQ(Count("Tomato"), 1);
class Board : public EconomyGame
{
protected:
    Board();

    /// A new empty level; the one before is gone.
    void Lay(int width, int depth);
    /// Leaves the level and comes back.
    void Return();

    BaseItemScript& Place(const std::string& name, glm::ivec2 cell);
    /// One for each cell, row by row from the corner.
    void Fill(const std::string& name, int count);
    /// Drags it there and lets go.
    static void Drop(BaseItemScript& item, glm::ivec2 cell);

    BaseItemScript* At(glm::ivec2 cell) const;
    int Count(const std::string& name) const;
    int Everything() const; // on the board and in the bubble
    int InBubble() const;
    GroundManager& Ground() const;
    static BaseItemScript& Kind(const std::string& name);

    /// Frame by frame, for what moves.
    static void Pass(float seconds);

    GameLevel* level = nullptr;
    Logged logged;

private:
    void OpenSave() const;
    void Enter();

    glm::ivec2 _size{0};
};
