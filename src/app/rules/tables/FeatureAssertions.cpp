/*
 * Checks names and quantities from tables against the quest factory, the item factory and the
 * compendium's categories. Each function adds its mistakes to the Validator under the given
 * property and lets the caller go on. Nothing here sets up a factory.
 */
#include "app/rules/tables/FeatureAssertions.h"

#include "items/model/ItemFactory.h"
#include "params/ParameterText.h"
#include "progression/compendium/CompendiumManager.h"
#include "quests/QuestFactory.h"

#include <boost/describe/enum_from_string.hpp>

void AssertQuestExists(Validator& validator, const std::string& propertyName, const std::string& questIdentifier)
{
    if (!QuestFactory::GetQuestPrefab(questIdentifier))
        validator.AddPropertyError(propertyName, "references non existing quest [" + questIdentifier + "]");
}

// Returns whether the item exists, so that AssertItemQuantityString can stop at an unknown name.
bool AssertItemExistsInFactory(Validator& validator, const std::string& propertyName, const std::string& itemIdentifier)
{
    if (ItemFactory::GetPrefabBaseItemByName(itemIdentifier))
        return true;
    validator.AddPropertyError(propertyName,
                               "references non existing item [" + itemIdentifier + "] in the ItemFactory.");
    return false;
}

void AssertCategory(Validator& validator, const std::string& propertyName, const std::string& categoryName)
{
    // Only the success of the conversion counts, and the value is dropped. The text must match an
    // enumerator's name exactly, case included.
    CompendiumManager::CategoryTypes category{};
    if (!boost::describe::enum_from_string(categoryName.c_str(), category))
        validator.AddPropertyError(propertyName, "[" + categoryName + "] is a non existent category ");
}

void AssertItemQuantityString(Validator& validator, const std::string& propertyName,
                              const std::string& itemQuantityIdentifier, int minQty)
{
    const auto pieces = ParameterText::Split(itemQuantityIdentifier, ':');
    // One colon exactly: neither "Flour" nor "Flour:2:3" passes.
    if (pieces.size() != 2)
        return validator.AddPropertyError(propertyName, "must have quantities delimited with :");
    if (!AssertItemExistsInFactory(validator, propertyName, std::string(pieces[0])))
        return;
    const auto quantity = ParameterText::ToInt(pieces[1]);
    if (!quantity)
        validator.AddPropertyError(propertyName, fmt::format("has non integer quantity <b>[{}]</b>.", pieces[1]));
    // A quantity that is no integer counts as 0 here, so "Flour:x" gets both errors with a minQty
    // of 1 and only the first with 0.
    if (quantity.value_or(0) < minQty)
        validator.AddPropertyError(propertyName, fmt::format("has must have a quantity of at least {}.", minQty));
}
