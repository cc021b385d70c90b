/*
 * Reads the keys afresh on each call. A missing file silently gives empty keys; a malformed one
 * also logs, naming only the path.
 */
#include "frame/config/ServiceKeys.h"

#include "engine/core/Files.h"
#include "engine/core/Log.h"
#include "engine/core/Types.h"

REGISTER_TYPE(ServiceKeys)

ServiceKeys ServiceKeys::Read()
{
    const Files::Path file = Files::DataFolder() / "keys.json";
    try
    {
        if (const auto text = Files::Read(file))
            return FromJson<ServiceKeys>(JsonReader::Parse(*text));
    }
    catch (const JsonError&) // its message would quote the file
    {
        Log::Error("{} can't be understood.", file.string());
    }
    return {};
}
