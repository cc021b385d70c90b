#pragma once

#include "engine/scene/Component.h"
#include "world/GridUtil.h"

#include <string>
#include <vector>

/// The base of the maps from which levels are made: one letter for each cell, the furthest row first, as the player
/// sees it. A blank is nothing.
class CellMap : public Component
{
public:
    std::vector<std::string> rows;
    glm::ivec2 corner{0}; // the cell of the nearest row's first letter

    struct Letter
    {
        std::string letter;
        glm::ivec2 cell;
    };
    /// Row by row from the nearest one. Blanks are left out.
    std::vector<Letter> Letters() const;
    glm::ivec2 Size() const;

    DESCRIBE(CellMap, (Component), (rows, corner))

protected:
    /// What a letter stands for; a letter without a meaning is a mistake.
    template<class Meanings>
    auto& MeaningOf(const Letter& letter, Meanings& meanings) const
    {
        auto* meaning = meanings.Get(letter.letter);
        if (!meaning)
            FailForLetter(letter);
        return *meaning;
    }

    /// A map that begins where the land does has as many rows: all that lies behind a missing one would move.
    void CompareWithLand() const;

private:
    [[noreturn]] void FailForLetter(const Letter& letter) const;
};
