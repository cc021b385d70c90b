/*
 * Turns what the rules find into lines of text and keeps each line once, in the order found.
 */
#include "app/rules/Mistakes.h"

#include "engine/scene/SceneObject.h"

void Mistakes::Add(const std::string& path, const std::string& what)
{
    AddLine("content/" + path + ".json: " + what);
}

void Mistakes::Add(const std::string& path, const SceneObject& object, const std::string& what)
{
    AddLine(Place(path, object) + ": " + what);
}

void Mistakes::AddLine(std::string line)
{
    // Searches the list itself, as a set would lose the order, and ContentCheck::Run throws the
    // first line.
    if (std::ranges::find(_lines, line) == _lines.end())
        _lines.push_back(std::move(line));
}

std::string Mistakes::Place(const std::string& path, const SceneObject& object)
{
    std::string place = "content/" + path + ".json: " + object.GetScenePath();
    place.pop_back();
    return place;
}
