#pragma once

#include <string>

class CreateItems;
class ItemNames;
class SceneObject;

namespace Quests
{
class Quest;
}

/// Looks for mistakes in one quest that would only be met by who plays it.
class QuestCheck
{
public:
    QuestCheck(const std::string& path, const ItemNames& items) : _path(path), _items(items) {}

    /// Throws a JsonError for the first one.
    void Run() const;

private:
    void CheckStep(const SceneObject& step) const;
    void CheckGift(const CreateItems& gift) const;
    [[noreturn]] void Fail(const SceneObject& place, const std::string& what) const;

    const std::string& _path;
    const ItemNames& _items;
};
