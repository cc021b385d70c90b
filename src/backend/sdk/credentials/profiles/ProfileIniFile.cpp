#include "backend/sdk/credentials/profiles/ProfileIniFile.h"

#include "backend/sdk/util/Failure.h"
#include "backend/sdk/util/log/Logger.h"

namespace Morvo
{
namespace
{
/// One line taken apart.
struct IniLine
{
    enum class Kind
    {
        Remark,
        Header,
        Property,
        Nonsense
    };

    Kind kind = Kind::Nonsense;
    std::string_view name;
    std::string_view value;

    explicit IniLine(std::string_view line)
    {
        line = Trim(line);
        if (line.empty() || line.starts_with(';') || line.starts_with('#'))
            kind = Kind::Remark;
        else if (line.starts_with('[') && line.ends_with(']'))
        {
            kind = Kind::Header;
            name = Trim(line.substr(1, line.size() - 2));
        }
        else if (const std::size_t sign = line.find('='); sign != line.npos)
        {
            kind = Kind::Property;
            name = Trim(line.substr(0, sign));
            value = Trim(line.substr(sign + 1));
        }
    }
};

/// "dev" for "profile dev"; none without the marker.
std::optional<std::string_view> AfterProfileMarker(std::string_view section)
{
    if (section.starts_with("profile ") || section.starts_with("profile\t"))
        return Trim(section.substr(8));
    return {};
}

/// A key that lacks only its "=" must not take its secret into a log.
std::string ShownLine(std::string_view line)
{
    constexpr std::size_t longest = 200;
    for (const std::string_view key : {"morvo_secret_access_key", "morvo_session_token"})
        if (ToLower(line).find(key) != line.npos)
            return std::string(key) + " ***";
    return std::string(Trim(line).substr(0, longest));
}

bool IsOneLine(std::string_view text)
{
    return text.find_first_of("\r\n") == text.npos;
}
}

ProfileIniFile::ProfileIniFile(std::string_view text, std::string filePath, bool profileMarkerRequired)
    : _filePath(std::move(filePath)), _profileMarkerRequired(profileMarkerRequired),
      _lineEnd(text.find("\r\n") == text.npos ? "\n" : "\r\n")
{
    constexpr std::string_view byteOrderMark = "\xEF\xBB\xBF";
    while (text.starts_with(byteOrderMark))
        text.remove_prefix(byteOrderMark.size());
    while (!text.empty())
    {
        const std::size_t end = std::min(text.find_first_of("\r\n"), text.size() - 1);
        const std::string_view line = text.substr(0, end + (text.substr(end).starts_with("\r\n") ? 2 : 1));
        text.remove_prefix(line.size());
        _lines.emplace_back(line);
        if (IniLine(line).kind == IniLine::Kind::Nonsense)
            throw InvalidDataException(
                fmt::format("Line {0}:<{1}> in file {2} does not contain a section, property or comment.",
                            _lines.size(), ShownLine(line), _filePath));
    }
    Index();
}

void ProfileIniFile::Index()
{
    _plainSections.clear();
    _markedSections.clear();
    for (std::size_t at = 0; at < _lines.size(); ++at)
    {
        const IniLine line(_lines[at]);
        if (line.kind != IniLine::Kind::Header)
            continue;
        if (!_profileMarkerRequired || line.name == "default")
            _plainSections.emplace(line.name, at);
        if (const auto name = AfterProfileMarker(line.name))
            _markedSections.emplace(*name, at);
    }
}

std::optional<std::size_t> ProfileIniFile::Find(const std::string& name) const
{
    for (const auto* sections : {&_plainSections, &_markedSections})
        if (const auto found = sections->find(name); found != sections->end())
            return found->second;
    return {};
}

std::size_t ProfileIniFile::EndOf(std::size_t header) const
{
    std::size_t end = header + 1;
    for (std::size_t at = end; at < _lines.size() && IniLine(_lines[at]).kind != IniLine::Kind::Header; ++at)
        if (IniLine(_lines[at]).kind == IniLine::Kind::Property)
            end = at + 1;
    return end;
}

std::set<std::string> ProfileIniFile::ListSectionNames() const
{
    std::set<std::string> names;
    for (const auto& section : _plainSections)
        if (!section.first.empty() && !AfterProfileMarker(section.first))
            names.insert(section.first);
    for (const auto& section : _markedSections)
        names.insert(section.first);
    return names;
}

auto ProfileIniFile::TryGetSection(const std::string& name) const -> std::optional<Properties>
{
    const auto header = Find(name);
    if (!header)
        return {};
    Properties properties;
    for (std::size_t at = *header + 1, end = EndOf(*header); at < end; ++at)
    {
        const IniLine line(_lines[at]);
        if (line.kind != IniLine::Kind::Property || properties.emplace(line.name, line.value).second)
            continue;
        Logger::GetLogger<ProfileIniFile>().InfoFormat(
            "Skipping section {0} because of duplicate property {1}.  ({2}:line {3})", name, line.name, _filePath,
            at + 1);
        return {};
    }
    return properties;
}

std::string ProfileIniFile::HeaderLine(const std::string& name) const
{
    if (name.empty() || !IsOneLine(name) || Trim(name) != name)
        throw ArgumentException("That can't be the name of a section.", "name");
    return fmt::format("[{}{}]{}", _profileMarkerRequired ? "profile " : "", name, _lineEnd);
}

void ProfileIniFile::EditSection(const std::string& name, Properties properties)
{
    // A line break in a value would begin a property of its own, and that could name a command to run.
    for (auto& [key, value] : properties)
    {
        const std::string text = key + "=" + value;
        if (const IniLine line(text); !IsOneLine(text) || line.kind != IniLine::Kind::Property || line.name != key)
            throw ArgumentException("A property can't be written as one line.", "properties");
        value = text + _lineEnd;
    }
    if (!_lines.empty() && IsOneLine(_lines.back()))
        _lines.back() += _lineEnd;
    const std::size_t header = Find(name).value_or(_lines.size());
    if (header == _lines.size())
        _lines.push_back(HeaderLine(name));

    const auto first = _lines.begin() + std::ptrdiff_t(header + 1),
               last = _lines.begin() + std::ptrdiff_t(EndOf(header));
    std::vector<std::string> body;
    for (auto old = first; old != last; ++old)
        if (const IniLine line(*old); line.kind == IniLine::Kind::Remark)
            body.push_back(*old);
        else if (const auto kept = properties.extract(std::string(line.name)))
            body.push_back(IniLine(kept.mapped()).value == line.value ? *old : kept.mapped());
    for (const auto& added : properties)
        body.push_back(added.second);
    _lines.insert(_lines.erase(first, last), body.begin(), body.end());
    Index();
}

void ProfileIniFile::DeleteSection(const std::string& name)
{
    while (const auto header = Find(name))
    {
        _lines.erase(_lines.begin() + std::ptrdiff_t(*header), _lines.begin() + std::ptrdiff_t(EndOf(*header)));
        Index();
    }
}

void ProfileIniFile::RenameSection(const std::string& from, const std::string& to)
{
    if (const auto header = Find(from))
        _lines[*header] = HeaderLine(to);
    Index();
}

std::string ProfileIniFile::Text() const
{
    return Join(_lines, "");
}
}
