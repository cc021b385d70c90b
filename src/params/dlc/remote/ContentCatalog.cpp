/*
 * Reads a JSON catalog of levels, with path, size and SHA-256 hash for each file, and judges
 * whether a level may be brought in. Parse takes the entries over as they stand; RequireHarmless
 * is what applies the rules on names, sizes and paths, so it belongs before any use of them.
 */
#include "params/dlc/remote/ContentCatalog.h"

#include "backend/sdk/util/CryptoUtil.h"
#include "backend/sdk/util/text/Text.h"
#include "engine/content/Content.h"
#include "engine/core/JsonReader.h"

#include <fmt/format.h>
#include <regex>

namespace
{
constexpr std::size_t largestLevel = 64u << 20; // it is held in memory until all of it is there
constexpr std::size_t longestName = 200;

bool Matches(const std::string& text, const std::regex& form)
{
    // The length is tested first, so a long text never reaches the regular expression.
    return text.size() <= longestName && std::regex_match(text, form);
}
}

ContentCatalog ContentCatalog::Parse(const std::string& text)
{
    ContentCatalog catalog;
    const Json json = JsonReader::Parse(text);
    for (const auto& [reference, files] : json.at("levels").items())
    {
        Level& level = catalog.levels[reference];
        level.reference = reference;
        for (const Json& file : files)
            level.files.push_back({file.at("path").get<std::string>(), file.at("size").get<std::size_t>(),
                                   file.at("sha256").get<std::string>()});
    }
    return catalog;
}

std::string ContentCatalog::HashOf(std::string_view bytes)
{
    return Morvo::ToHex(Morvo::ComputeSHA256Hash(bytes), true);
}

std::size_t ContentCatalog::Level::Size() const
{
    std::size_t size = 0;
    // Each size is capped one above the limit, so a single enormous one can't wrap the sum and
    // still counts as too much: 100000000 adds 67108865, over the limit of 67108864.
    for (const File& file : files)
        size += std::min(file.size, largestLevel + 1);
    return size;
}

std::string ContentCatalog::Level::Version() const
{
    // Path, hash and order of the files go in, so a change in one of them gives another version;
    // the size is left out.
    std::string all;
    for (const File& file : files)
        all += file.path + " " + file.sha256 + "\n";
    return HashOf(all);
}

void ContentCatalog::Level::RequireHarmless() const
{
    static const std::regex name(R"([\w-]+)"), path(R"(([\w-]+/)+[\w-]+\.json)"), hash("[0-9a-f]{64}");
    if (!Matches(reference, name) || files.empty() || Size() > largestLevel)
        throw std::runtime_error(fmt::format("The level {} has no plain name, no files, or too much", reference));
    for (const File& file : files)
    {
        if (!Matches(file.path, path) || file.path.starts_with("Scripts/") || !Matches(file.sha256, hash))
            throw std::runtime_error(fmt::format("A level may not bring {}", file.path));
        // One path that already exists under the content folder refuses the whole level, since the
        // first bad file throws.
        if (std::filesystem::exists(Content::Folder() / file.path))
            throw std::runtime_error(fmt::format("A level may not replace {}", file.path));
    }
}
