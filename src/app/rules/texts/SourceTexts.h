#pragma once

#include <map>
#include <set>
#include <string>

/// What the game's sources translate: Localized("Claim") wants that text translated, and Localized(guest.greeting) each
/// "greeting" in the content.
class SourceTexts
{
public:
    /// Reads the sources beside the content. Who has only the game has none, and then this stays empty.
    SourceTexts();

    std::map<std::string, std::string> texts; // with the file in which each stands
    std::set<std::string> fields;

private:
    void AddLiterals(const std::string& source, const std::string& file);
    void AddDefaults(const std::string& source, const std::string& file);
    /// The literals from this place on, as many as commas part.
    void AddTexts(const std::string& source, std::size_t at, const std::string& file);
    void AddFields(const std::string& source);
};
