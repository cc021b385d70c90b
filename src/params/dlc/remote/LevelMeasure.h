#pragma once

#include "engine/core/JsonReader.h"
#include "params/dlc/remote/ContentCatalog.h"

#include <unordered_map>

/// How much a downloaded level makes: its objects, and the cells that they cover. A file counts as often as others
/// extend it, since ten small ones that each extend the next ten times fill any memory.
class LevelMeasure
{
public:
    /// `files` stand beside those of the level.
    LevelMeasure(const ContentCatalog::Level& level, const std::vector<Json>& files);
    /// Throws when one of its files makes more than a level needs.
    void Check();

private:
    double SizeOfFile(const std::string& path);
    double SizeOf(const Json& json);

    std::unordered_map<std::string, const Json*> _files; // the level's own
    std::unordered_map<std::string, double> _sizes;
};
