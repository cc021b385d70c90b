#pragma once

#include <map>
#include <string>
#include <vector>

/// What a content host offers, as tools/pack-levels writes it: the files of each level, by its download reference.
struct ContentCatalog
{
    struct File
    {
        std::string path; // as under content/: "Scenes/Harbour.json"
        std::size_t size = 0;
        std::string sha256;

        bool Is(std::string_view bytes) const { return bytes.size() == size && HashOf(bytes) == sha256; }
    };
    struct Level
    {
        std::string reference;
        std::vector<File> files;

        std::size_t Size() const;
        /// Changes with any of its files.
        std::string Version() const;
        /// Throws unless it brings nothing but content files of its own, under plain names. LevelRules looks into them.
        void RequireHarmless() const;
    };

    std::map<std::string, Level> levels;

    /// Throws when the text is no catalog.
    static ContentCatalog Parse(const std::string& text);
    static std::string HashOf(std::string_view bytes);
};
