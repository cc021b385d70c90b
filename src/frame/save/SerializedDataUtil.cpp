/*
 * Copies a record by turning it into JSON and reading that back.
 */
#include "frame/save/SerializedDataUtil.h"

#include "engine/core/Types.h"

std::shared_ptr<StateRecord> SerializedDataUtil::Clone(const std::shared_ptr<const StateRecord>& record)
{
    return FromJson<std::shared_ptr<StateRecord>>(ToJson(record), JsonReader::Rules::Save, "a copied record");
}
