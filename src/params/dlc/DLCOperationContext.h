#pragma once

#include "engine/core/OrderedMap.h"

#include <string>

/// One remote catalog, known by the small file that holds its hash.
struct DLCCatalogInfo
{
    std::string RemoteAddress;
    std::string LocalAddress; // the copy on this device
    std::string RemoteHash;
    std::string LocalHash;
    bool IsUpdateAvailable = false;

    void ClearContent()
    {
        RemoteHash.clear();
        LocalHash.clear();
        IsUpdateAvailable = false;
    }
    bool ValidateHashes() const { return !RemoteHash.empty() && RemoteHash == LocalHash; }
};

/// The catalogs that were seen among the locations of assets, by file name.
class DLCOperationContext
{
public:
    OrderedMap<std::string, DLCCatalogInfo> CatalogInfos;

    bool AreUpdatesAvailable() const;
    void InspectResource(const std::string& location);
};
