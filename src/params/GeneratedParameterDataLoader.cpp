/*
 * Checks the bytes of the parameter file as a FlatBuffer and hands its contents to the parameter
 * manager as records. LoadData moves the bytes into one shared string, verifies it and then passes
 * the root's vectors to LoadTable or LoadSettings. The records point into that string and share
 * its ownership, so the data stays valid for as long as a record lives.
 */
#include "params/GeneratedParameterDataLoader.h"

#include "params/ParameterFields.h"
#include "params/ParameterManager.h"
#include "params/records/CompendiumInfo.h"
#include "params/records/CurrencyManagerParameters.h"
#include "params/records/ForemanTaskInfo.h"
#include "params/records/GachaBannerInfo.h"
#include "params/records/GachaBucketInfo.h"
#include "params/records/GameParameters.h"
#include "params/records/LocalNotificationParameters.h"
#include "params/records/PetInfo.h"
#include "params/records/PetLevelInfo.h"
#include "params/records/RateOurAppParameters.h"
#include "params/records/RecipeInfo.h"
#include "params/records/RecipeSetInfo.h"

using namespace PryxParameters;

namespace
{
using File = std::shared_ptr<const std::string>;

// An absent or empty vector returns before RemoveParameters, so what the manager already held for
// this type stays. Otherwise the old records go first, because LoadParameter appends and a second
// load would list them twice. A record without an identifier is passed on as nullopt, at which
// LoadParameter throws.
template<class Record, class Vector>
void LoadTable(IMutableParameterManager& parameterManager, const Vector* vector, const File& file)
{
    if (Length(vector) == 0)
        return;
    parameterManager.RemoveParameters<Record>();
    for (const auto* table : *vector)
        parameterManager.LoadParameter(Record(table, file),
                                       table->identifier() ? std::optional(Text(table->identifier())) : std::nullopt);
}

// Takes the first entry alone: of three rows, the second and third are ignored.
template<class Record, class Vector>
void LoadSettings(IMutableParameterManager& parameterManager, const Vector* vector, const File& file)
{
    if (Length(vector) > 0)
        parameterManager.SetKeyValueParameter(Record(vector->Get(0), file));
}
}

void GeneratedParameterDataLoader::LoadData(IMutableParameterManager& parameterManager, std::string bytes) const
{
    const File file = std::make_shared<const std::string>(std::move(bytes));
    const auto* data = reinterpret_cast<const std::uint8_t*>(file->data());
    // Must come before the root is read: the generated accessors follow offsets in the buffer
    // without checking them.
    flatbuffers::Verifier verifier(data, file->size());
    if (!Tables::VerifyRootCollectionBuffer(verifier))
        throw std::runtime_error("The parameter file is damaged");

    const Tables::RootCollection& root = *Tables::GetRootCollection(data);
    LoadTable<CompendiumInfo>(parameterManager, root.compendium_info(), file);
    LoadTable<ForemanTaskInfo>(parameterManager, root.foreman_task_info(), file);
    LoadTable<GachaBannerInfo>(parameterManager, root.gacha_banner_info(), file);
    LoadTable<GachaBucketInfo>(parameterManager, root.gacha_bucket_info(), file);
    LoadTable<PetInfo>(parameterManager, root.pet_info(), file);
    LoadTable<PetLevelInfo>(parameterManager, root.pet_level_info(), file);
    LoadTable<RecipeInfo>(parameterManager, root.recipe_info(), file);
    LoadTable<RecipeSetInfo>(parameterManager, root.recipe_set_info(), file);
    LoadSettings<CurrencyManagerParameters>(parameterManager, root.currency_manager_parameters(), file);
    LoadSettings<GameParameters>(parameterManager, root.game_parameters(), file);
    LoadSettings<LocalNotificationParameters>(parameterManager, root.local_notification_parameters(), file);
    LoadSettings<RateOurAppParameters>(parameterManager, root.rate_our_app_parameters(), file);
}
