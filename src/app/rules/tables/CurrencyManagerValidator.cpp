/*
 * Checks the currency settings and reports mistakes through the Validator. Amounts and times may
 * be 0 but not negative. The expedite time buckets must rise from one to the next, and each pairs
 * by its index with a cost, so both lists must be equally long.
 */
#include "app/rules/tables/GameValidators.h"
#include "params/ParameterDataUtil.h"
#include "params/records/CurrencyManagerParameters.h"

using namespace Parameters::GameSpecificValidation;
using namespace PryxParameters;

namespace
{
void CheckThatBucketsRise(Validator& validator, const CurrencyManagerParameters& settings)
{
    const auto nameOf = [](int index) { return fmt::format("ExpediteTimeCostBuckets[{}]", index); };
    // Starts at 0, so the first bucket must be longer than no time: 00:00:00 is refused.
    std::int64_t previous = 0;
    for (int i = 0; i < settings.ExpediteTimeCostBucketsLength(); ++i)
    {
        const std::string text = settings.ExpediteTimeCostBuckets(i);
        glm::ivec3 time;
        if (!ParameterDataUtil::TryParseTimeHmsVector3Int(text, time))
        {
            validator.AddValueError(nameOf(i), text,
                                    "must be in the format [HH:mm:ss]. HH, mm, ss must be greater or equals to 0.");
            // Leaves previous as it was, since an unreadable text has no length to compare with.
            continue;
        }
        // Widened to 64 bits before multiplying, so that large hours can't overflow an int.
        // 01:30:00 gives (1 * 60 + 30) * 60 + 0 = 5400.
        const std::int64_t seconds = (std::int64_t(time.x) * 60 + time.y) * 60 + time.z;
        if (seconds <= previous)
            validator.AddValueError(nameOf(i), text,
                                    "must be greater than <b>[" + (i == 0 ? "0" : nameOf(i - 1)) + "]</b>");
        // Set even after a mistake: of 300, 200 and 250 seconds only 200 is reported, because 250
        // is compared with its neighbour.
        previous = seconds;
    }
}

void CheckCurrencies(Validator& validator, const CurrencyManagerParameters& settings)
{
    validator.AssertGreaterOrEqualTo("GemsToGold", settings.GemsToGold(), 0);
    validator.AssertGreaterOrEqualTo("StartingGems", settings.StartingGems(), 0);
    validator.AssertGreaterOrEqualTo("FreeExpediteTimeHMS.x", settings.FreeExpediteTimeHMS().x, 0);
    validator.AssertGreaterOrEqualTo("FreeExpediteTimeHMS.y", settings.FreeExpediteTimeHMS().y, 0);
    validator.AssertGreaterOrEqualTo("FreeExpediteTimeHMS.z", settings.FreeExpediteTimeHMS().z, 0);
    for (int i = 0; i < settings.ExpediteTimeCostsLength(); ++i)
        validator.AssertGreaterOrEqualTo(fmt::format("ExpediteTimeCosts[{}]", i), settings.ExpediteTimeCosts(i), 0);
    CheckThatBucketsRise(validator, settings);
    if (settings.ExpediteTimeCostBucketsLength() != settings.ExpediteTimeCostsLength())
        validator.AddPropertyError("ExpediteTimeCosts",
                                   "length must be the same as property <b>[ExpediteTimeCostBuckets]</b>.");
}
}

bool CurrencyManagerValidator::AreValidParameters(const IParameterManager& tables, Errors& errors) const
{
    return Validator::ValidateKeyValue<CurrencyManagerParameters>(tables, CheckCurrencies).HandOver(errors);
}
