#pragma once

#include <string>
#include <vector>

class SceneObject;

/// What the rules have found, one line for each: file, place and reason.
class Mistakes
{
public:
    /// In a content file, by its path without ending.
    void Add(const std::string& path, const std::string& what);
    void Add(const std::string& path, const SceneObject& object, const std::string& what);
    /// In any other file. What is known already is not told again.
    void AddLine(std::string line);

    const std::vector<std::string>& Lines() const { return _lines; }

    /// How an object of a template is named.
    static std::string Place(const std::string& path, const SceneObject& object);

private:
    std::vector<std::string> _lines;
};
