#pragma once

#include <map>
#include <set>
#include <string>

class SceneObject;

/// All that a player reads, in English, with the place where it stands first.
class PlayerTexts
{
public:
    PlayerTexts();

    const std::map<std::string, std::string>& Places() const { return _places; }

private:
    void AddFields(const std::string& path, const std::set<std::string>& fields);
    void AddTemplate(const std::string& path, const SceneObject& root);
    void AddTables();

    std::map<std::string, std::string> _places;
};
