/*
 * Picks the hash files of catalogs out of the locations it is shown and notes the remote and the
 * local address of each under its file name.
 */
#include "params/dlc/DLCOperationContext.h"

#include <algorithm>
#include <regex>

bool DLCOperationContext::AreUpdatesAvailable() const
{
    return std::ranges::any_of(CatalogInfos, [](const auto& entry) { return entry.second.IsUpdateAvailable; });
}

void DLCOperationContext::InspectResource(const std::string& location)
{
    static const std::regex catalogRegEx("catalog.*\\.hash", std::regex::icase);
    // A folder may well be called "catalog" too.
    const auto lastPart = std::ptrdiff_t(location.rfind('/') + 1);
    // Without a slash rfind gives npos, and npos + 1 wraps to 0, so the whole text is searched.
    std::smatch fileName;
    if (!std::regex_search(location.begin() + lastPart, location.end(), fileName, catalogRegEx))
        return;
    // The key is just the matched part: x-catalog_7.hash is filed under catalog_7.hash. A new key
    // gets its entry here, and a later address of the same kind replaces the earlier.
    DLCCatalogInfo& info = CatalogInfos[fileName.str()];
    (location.starts_with("http") ? info.RemoteAddress : info.LocalAddress) = location;
}
