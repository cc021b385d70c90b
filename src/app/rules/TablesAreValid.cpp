/*
 * Loads the parameter tables into a fresh manager, runs all validators over it and passes on their
 * messages as mistakes.
 */
#include "app/rules/Rules.h"
#include "frame/AppInterface.h"
#include "params/GeneratedParameterDataLoader.h"
#include "params/ParameterAssetLoader.h"
#include "params/ParameterManager.h"
#include "params/validation/ParameterManagerValidator.h"

#include <regex>

/// The validators in tables/ say what that means.
void Rules::TablesAreValid(Mistakes& mistakes)
{
    const auto tables = std::make_shared<ParameterManager>();
    // From here on the whole program sees these tables, and they stay after the rule has returned.
    AppInterface::ParameterManager = tables;
    ParameterAssetLoaderProvider::CreateParameterAssetLoader()->LoadData(*tables, GeneratedParameterDataLoader());
    ValidationErrors errors;
    ParameterManagerValidator(ParameterManagerValidator::SearchProjectAndConstructAllParameterValidators())
        .IsValidParameterManager(*tables, errors);
    const std::regex marks("<[^>]*>"); // that colour a log
    // The table's name isn't passed on, so the same message from two tables ends up as one line.
    for (const auto& [table, messages] : errors)
        for (const std::string& message : messages)
            mistakes.Add("Tables/Parameter", std::regex_replace(message, marks, ""));
}
