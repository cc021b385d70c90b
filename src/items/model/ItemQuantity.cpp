/*
 * Checks a needed count against the store; with no Item the stored amount is 0, so only a Count up
 * to 0 passes.
 */
#include "items/model/ItemQuantity.h"

#include "engine/core/Types.h"
#include "items/model/BaseItemScript.h"

REGISTER_TYPE(ItemQuantity)

bool ItemQuantity::HasQuantity() const
{
    return (Item ? Item->StoredQuantity() : 0) >= Count;
}

std::string ItemQuantity::ToString() const
{
    return fmt::format("{0} x{1}", Item ? Item->Name() : "", Count);
}
