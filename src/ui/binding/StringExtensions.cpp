/*
 * Looks texts up through the current LocalizationManager and, as long as there is none, answers
 * with the key itself.
 */
#include "ui/binding/StringExtensions.h"

#include "ui/binding/LocalizationManager.h"
#include "ui/binding/texts/TextFormat.h"

std::string StringExtensions::GetLocalizedString(const std::string& key)
{
    const auto& manager = LocalizationManager::InternalReference();
    return manager ? manager->GetLocalizedString(key) : key;
}

std::string StringExtensions::GetLocalizedString(const std::string& key, const std::vector<Value>& parameters)
{
    if (const auto& manager = LocalizationManager::InternalReference())
        return manager->GetLocalizedString(key, parameters);
    // The key serves as the text here; if the values can't fill it, it is returned with its
    // placeholders as written.
    return TextFormat::Fill(key, parameters, TextFormat::Plurals::Keep).value_or(key);
}
