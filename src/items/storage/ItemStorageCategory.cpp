/*
 * Registers the pantry's limit and shelf assets with the type system.
 */
#include "items/storage/ItemStorageCategory.h"

#include "engine/core/Types.h"

REGISTER_TYPE(ItemStorageCategoryLimit)
REGISTER_TYPE(ItemStorageCategory)
