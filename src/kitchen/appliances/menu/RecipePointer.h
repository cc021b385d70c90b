#pragma once

class SceneObject;
namespace PryxParameters
{
class RecipeInfo;
}

/// How both kinds of appliance window point at a recipe.
class RecipePointer
{
public:
    /// Signature dishes have the second page.
    static int TabOf(const PryxParameters::RecipeInfo& recipe);
    /// Hangs the arrow on a part of a card and scrolls the card into view. None when the interface has no arrow.
    static SceneObject* Show(SceneObject& anchor, const SceneObject& card);
};
