#pragma once

#include <map>
#include <set>
#include <string>

/// The items that content may name, while it is checked.
class ItemNames
{
public:
    /// Throws a JsonError when the file is no item, or claims the id of another one.
    void Add(const std::string& path);

    bool HasId(int id) const { return _byId.contains(id); }
    bool HasName(const std::string& name) const { return _names.contains(name); }

private:
    std::map<int, std::string> _byId;
    std::set<std::string> _names;
};
