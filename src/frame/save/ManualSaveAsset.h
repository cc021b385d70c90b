#pragma once

#include "engine/content/DataAsset.h"

#include <map>

/// A save that developers keep with the content, to begin from a known town.
class ManualSaveAsset : public DataAsset
{
public:
    std::string mainData;                         // the text of a main file
    std::map<std::string, std::string> levelData; // and those of its levels

    DESCRIBE(ManualSaveAsset, (DataAsset), (mainData, levelData))
};
