/*
 * Builds the list of table validators and implements those for the compendium, the foreman's tasks
 * and the rating prompt. Each AreValidParameters passes a check for one record to the Validator
 * and hands the collected results over to the caller's errors. The checks look up items and quests
 * in shared factories, which the foreman and rating validators set up before they validate.
 */
#include "app/rules/tables/GameValidators.h"
#include "app/rules/tables/FeatureAssertions.h"

#include "items/model/ItemFactory.h"
#include "params/records/CompendiumInfo.h"
#include "params/records/ForemanTaskInfo.h"
#include "params/records/RateOurAppParameters.h"
#include "params/validation/ParameterManagerValidator.h"
#include "quests/QuestFactory.h"

using namespace Parameters::GameSpecificValidation;
using namespace PryxParameters;

// The list is written out by hand: a new validator in GameValidators.h isn't part of it until it
// is pushed here, too.
ParameterManagerValidator::Validators ParameterManagerValidator::SearchProjectAndConstructAllParameterValidators()
{
    Validators all;
    all.push_back(std::make_unique<CompendiumInfoValidator>());
    all.push_back(std::make_unique<CurrencyManagerValidator>());
    all.push_back(std::make_unique<ForemanTaskInfoValidator>());
    all.push_back(std::make_unique<GachaBannerInfoValidator>());
    all.push_back(std::make_unique<GachaBucketInfoValidator>());
    all.push_back(std::make_unique<RateOurAppInfoValidator>());
    all.push_back(std::make_unique<RecipeInfoValidator>());
    all.push_back(std::make_unique<RecipeSetInfoValidator>());
    return all;
}

bool CompendiumInfoValidator::AreValidParameters(const IParameterManager& tables, Errors& errors) const
{
    const auto check = [](Validator& validator, const CompendiumInfo& chain)
    {
        AssertItemExistsInFactory(validator, "RootItem", chain.RootItem());
        AssertCategory(validator, "Category", chain.Category());
    };
    return Validator::ValidateInfos<CompendiumInfo>(tables, &CompendiumInfo::Identifier, check).HandOver(errors);
}

bool ForemanTaskInfoValidator::AreValidParameters(const IParameterManager& tables, Errors& errors) const
{
    // Has to come before the validation, whose check looks up items in the factory.
    ItemFactory::SetupFactory(false);
    const auto check = [](Validator& validator, const ForemanTaskInfo& task)
    {
        // A task's identifier is itself the name of an item.
        AssertItemExistsInFactory(validator, "Identifier", task.Identifier());
        // May be left empty; only a name that is given must be that of an item.
        if (!task.GrandOpeningVisualsParent().empty())
            AssertItemExistsInFactory(validator, "GrandOpeningVisualsParent", task.GrandOpeningVisualsParent());
    };
    return Validator::ValidateInfos<ForemanTaskInfo>(tables, &ForemanTaskInfo::Identifier, check).HandOver(errors);
}

bool RateOurAppInfoValidator::AreValidParameters(const IParameterManager& tables, Errors& errors) const
{
    QuestFactory::SetupFactory();
    const auto check = [](Validator& validator, const RateOurAppParameters& settings)
    {
        validator.AssertGreaterOrEqualTo("DaysBetweenAsks", settings.DaysBetweenAsks(), 0);
        // An empty list is a mistake and leaves the loop below nothing to do.
        validator.AssertGreaterOrEqualTo("QuestsTriggeringRateLength", settings.QuestsTriggeringRateLength(), 1);
        for (int i = 0; i < settings.QuestsTriggeringRateLength(); ++i)
            AssertQuestExists(validator, "QuestsTriggeringRate", settings.QuestsTriggeringRate(i));
    };
    return Validator::ValidateKeyValue<RateOurAppParameters>(tables, check).HandOver(errors);
}
