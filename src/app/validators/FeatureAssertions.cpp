/*
 * Checks that property values naming a quest, an item or a compendium category refer to one that
 * exists. A name that can't be resolved is added as a property error instead of being thrown, so
 * one pass can collect several.
 */
#include "items/model/ItemFactory.h"
#include "params/validation/Validator.h"
#include "progression/compendium/CompendiumManager.h"
#include "quests/QuestFactory.h"

#include <boost/describe/enum_from_string.hpp>

void Validator::AssertQuestExists(const std::string& propertyName, const std::string& questIdentifier)
{
    if (!QuestFactory::GetQuestPrefab(questIdentifier))
        AddPropertyError(propertyName, "references non existing quest [" + questIdentifier + "]");
}

// The result lets a caller skip checks that need the item; the error is already added when false
// comes back.
bool Validator::AssertItemExistsInFactory(const std::string& propertyName, const std::string& itemIdentifier)
{
    if (ItemFactory::GetPrefabBaseItemByName(itemIdentifier))
        return true;
    AddPropertyError(propertyName, "references non existing item [" + itemIdentifier + "] in the ItemFactory.");
    return false;
}

void Validator::AssertCategory(const std::string& propertyName, const std::string& categoryName)
{
    // Only the success of the conversion matters, not the value. The name must match an enumerator
    // exactly, case included.
    CompendiumManager::CategoryTypes category{};
    if (!boost::describe::enum_from_string(categoryName.c_str(), category))
        AddPropertyError(propertyName, "[" + categoryName + "] is a non existent category ");
}
