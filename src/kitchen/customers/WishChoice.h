#pragma once

#include "params/records/RecipeInfo.h"

#include <functional>
#include <optional>
#include <string>
#include <vector>

class BaseItemScript;

/// How customers and orders choose: by lot, among what the player can most easily give.
namespace WishChoice
{
using Recipes = std::vector<PryxParameters::RecipeInfo>;
using ItemTest = std::function<bool(const BaseItemScript&)>;

// Penalties
inline constexpr int NoAppliance = 200, LevelTooLow = 150, Undiscovered = 100, WantedAlready = 50;

struct Candidate
{
    int penalty;
    int itemID;
};

/// The place of one with the lowest penalty; none of an empty list. It draws once.
std::optional<std::size_t> Pick(const std::vector<Candidate>& candidates);

/// A set that the tables don't know adds nothing.
Recipes RecipesOfSets(const std::vector<std::string>& setIdentifiers);
/// The main dish of one of the recipes; none when there are none.
BaseItemScript* PickDish(const Recipes& recipes, const ItemTest& isIngredientKnown, const ItemTest& isWantedAlready);
/// Something on a way of merges that ends in it is discovered. False for what nothing merges into.
bool MergesFromSomethingKnown(const BaseItemScript& item);
}
