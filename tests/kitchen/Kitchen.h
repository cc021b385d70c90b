#pragma once

#include "items/Board.h"
#include "kitchen/appliances/ApplianceScript.h"

/// A board on which the player cooks, from the shipped recipes or from those of a test.
class Kitchen : public Board
{
protected:
    using Recipe = PryxParameters::RecipeInfo;

    Kitchen();

    /// Adds recipes, written as in the table, to the teapot's set or the pie truck's.
    static void Invent(const std::string& recipes);
    static Recipe RecipeOf(const std::string& identifier);

    /// It has started when this returns.
    ApplianceScript& Install(const std::string& name, glm::ivec2 cell = {0, 0});
    /// The one at a cell, as after a return.
    ApplianceScript& ApplianceAt(glm::ivec2 cell = {0, 0}) const { return *At(cell)->Find<ApplianceScript>(); }
    /// Stocks what it takes and puts it on.
    static void Cook(ApplianceScript& appliance, const std::string& recipe);

    static void Store(const std::string& name, int count = 1);
    static void Take(const std::string& name, int count = 1);
    static int Stored(const std::string& name) { return Kind(name).StoredQuantity(); }
    static int PantryRoom();
    static void ReachLevel(int playerLevel);
    /// The text that floated up last.
    static std::string LastAlert();
    /// An object as a content file would have it.
    static SceneObject& Author(const char* json);
};
