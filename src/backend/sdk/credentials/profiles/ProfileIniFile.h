#pragma once

#include "backend/sdk/credentials/profiles/CredentialProfile.h"

#include <set>

namespace Morvo
{
/// The text of a file of profiles. Lines that no change is about stay as they are, with their comments and line ends.
class ProfileIniFile
{
public:
    using Properties = CredentialProfile::Properties;

    /// Throws InvalidDataException for a line that makes no sense; `filePath` is for such texts. A profile's section is
    /// "[name]" or "[profile name]"; where the marker is required, only "default" can do without it.
    ProfileIniFile(std::string_view text, std::string filePath, bool profileMarkerRequired);

    std::set<std::string> ListSectionNames() const;
    bool HasSection(const std::string& name) const { return Find(name).has_value(); }
    /// None also when it has a property twice.
    std::optional<Properties> TryGetSection(const std::string& name) const;

    /// Afterwards the section has exactly these. Throws ArgumentException for what wouldn't be read back as it is.
    void EditSection(const std::string& name, Properties properties);
    void DeleteSection(const std::string& name);
    void RenameSection(const std::string& from, const std::string& to);

    std::string Text() const;

private:
    void Index();
    /// The line of the section's header.
    std::optional<std::size_t> Find(const std::string& name) const;
    /// The line after the section's last property.
    std::size_t EndOf(std::size_t header) const;
    std::string HeaderLine(const std::string& name) const;

    std::string _filePath;
    bool _profileMarkerRequired;
    std::string _lineEnd;
    std::vector<std::string> _lines;
    std::map<std::string, std::size_t> _plainSections;
    std::map<std::string, std::size_t> _markedSections;
};
}
