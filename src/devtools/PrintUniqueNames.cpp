/*
 * Copies the registered objects into an ordered map, so that the log lists them by unique name,
 * one line each.
 */
#include "devtools/PrintUniqueNames.h"

#include "engine/core/Log.h"
#include "engine/core/Types.h"
#include "engine/scene/ObjectUniqueName.h"

REGISTER_TYPE(PrintUniqueNames)

void PrintUniqueNames::PrintAll()
{
    const std::map sorted(ObjectUniqueName::Objects.begin(), ObjectUniqueName::Objects.end());
    for (const auto& [name, bearer] : sorted)
        Log::Info("Unique Name: {} - Object: {}", name, bearer->Name());
}
