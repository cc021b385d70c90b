#pragma once

#include "params/validation/Validator.h"

// What a table says of quests, items and the collection must exist there.
void AssertQuestExists(Validator& validator, const std::string& propertyName, const std::string& questIdentifier);
bool AssertItemExistsInFactory(Validator& validator, const std::string& propertyName,
                               const std::string& itemIdentifier);
void AssertItemQuantityString(Validator& validator, const std::string& propertyName,
                              const std::string& itemQuantityIdentifier, int minQty);
void AssertCategory(Validator& validator, const std::string& propertyName, const std::string& categoryName);
