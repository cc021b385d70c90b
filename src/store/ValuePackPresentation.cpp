#include "store/ValuePackPresentation.h"

#include "engine/content/Content.h"
#include "engine/core/Hms.h"
#include "engine/core/Types.h"
#include "items/model/BaseItemScript.h"

REGISTER_TYPE(Purchasing::ValuePackPresentation)
REGISTER_TYPE(Purchasing::ValuePackRegistry)

using namespace Purchasing;

TimeSpan ValuePackPresentation::OfferDuration() const
{
    return FromHMS(offerDurationHMS);
}

Json ValuePackPresentation::ToDict() const
{
    return {{"name", Name()}};
}

ValuePackRegistry* ValuePackRegistry::Instance()
{
    return Content::FindAsset<ValuePackRegistry>(ValuePackRegistryPath);
}
