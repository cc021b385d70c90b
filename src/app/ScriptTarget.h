#pragma once

#include <glm/vec2.hpp>
#include <string>

class SceneObject;

/// What a script means by a name: a button, by its text or the end of its path ("FriesCard/Cook"); an item that can be
/// reached, by its kind ("Tomato", and the second of them "Tomato#2"); or a cloud. What lies on top goes first.
class ScriptTarget
{
public:
    /// Throws when there is none.
    explicit ScriptTarget(const std::string& name);

    /// From the picture's lower left corner. Throws when it lies outside of the picture.
    glm::vec2 Pixel() const;
    SceneObject& Object() const { return *_object; }

private:
    std::string _name;
    SceneObject* _object;
};
