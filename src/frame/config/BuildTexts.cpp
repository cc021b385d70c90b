/*
 * Reads texts shipped with the content; a missing one is logged and yields an empty string.
 */
#include "frame/config/BuildTexts.h"

#include "engine/content/Content.h"
#include "engine/core/Log.h"

std::string GitUtil::GitHash()
{
    const auto hash = Content::ReadFile("git.txt");
    // A full SHA-1 in hex has 40 characters; even a trailing newline would make it fail.
    if (hash && hash->size() == 40)
        return *hash;
    Log::Error("Git hash cannot be found.");
    return {};
}

std::string LicensesUtil::BundleLicenses()
{
    if (const auto licenses = Content::ReadFile("TV_LICENSES.txt"))
        return *licenses;
    Log::Error("Licenses file cannot be found.");
    return {};
}
