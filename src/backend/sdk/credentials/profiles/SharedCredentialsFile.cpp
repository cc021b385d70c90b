#include "backend/sdk/credentials/profiles/SharedCredentialsFile.h"

#include "backend/sdk/credentials/profiles/CredentialProfilePropertyMapping.h"
#include "backend/sdk/credentials/profiles/ProfileIniFile.h"
#include "backend/sdk/runtime/MorvoConfigs.h"
#include "backend/sdk/util/CryptoUtil.h"
#include "backend/sdk/util/system/UserFiles.h"

namespace Morvo
{
namespace
{
std::filesystem::path ChosenCredentialsFile(const std::string& given)
{
    if (const std::string path = given.empty() ? MorvoConfigs::Snapshot()->morvoProfilesLocation : given; !path.empty())
        return path;
    const auto home = HomeFolder();
    return (home ? *home : std::filesystem::current_path()) / ".morvo" / "credentials";
}

bool IsSamlType(std::optional<CredentialProfileType> type)
{
    return type == CredentialProfileType::SAMLRole || type == CredentialProfileType::SAMLRoleUserIdentity;
}

/// Both files as they are at one moment.
class FilePair
{
public:
    explicit FilePair(const std::filesystem::path& path)
        : _path(path), _configPath(path.parent_path() / "config"), _text(ReadUserFile(path).value_or("")),
          _configText(_configPath == path ? "" : ReadUserFile(_configPath).value_or("")),
          credentials(_text, _path, false), config(_configText, _configPath, true)
    {
    }

    std::optional<ProfileIniFile::Properties> Section(const std::string& name) const
    {
        auto section = credentials.TryGetSection(name);
        auto fromConfig = config.TryGetSection(name);
        if (section && fromConfig)
            section->merge(*fromConfig);
        return section ? section : fromConfig;
    }

    std::optional<CredentialProfile> Profile(const std::string& name) const
    {
        const auto section = name.empty() ? std::nullopt : Section(name);
        auto profile = section ? CredentialProfilePropertyMapping::Read(name, *section) : std::nullopt;
        if (profile)
            profile->credentialProfileStore = std::make_shared<SharedCredentialsFile>(_path);
        return profile;
    }

    void Delete(const std::string& name)
    {
        credentials.DeleteSection(name);
        config.DeleteSection(name);
    }

    /// Clears the way for a profile to go or be copied to another name. False when it is there already.
    bool MakeRoom(const std::string& from, const std::string& to, bool force)
    {
        if (!Section(from))
            throw ArgumentException(fmt::format("There is no profile named {} in {}.", from, _path.string()), "from");
        if (from == to)
            return false;
        if (!force && (credentials.HasSection(to) || config.HasSection(to)))
            throw ArgumentException(fmt::format("There is a profile named {} in {} already.", to, _path.string()),
                                    "to");
        Delete(to);
        return true;
    }

    void Save() const
    {
        if (credentials.Text() != _text)
            WritePrivateFile(_path, credentials.Text());
        if (config.Text() != _configText)
            WritePrivateFile(_configPath, config.Text());
    }

private:
    const std::filesystem::path _path, _configPath;
    const std::string _text, _configText;

public:
    ProfileIniFile credentials, config;
};
}

SharedCredentialsFile::SharedCredentialsFile(const std::string& filePath) : filePath(ChosenCredentialsFile(filePath))
{
}

std::optional<CredentialProfile> SharedCredentialsFile::TryGetProfile(const std::string& profileName) const
{
    return FilePair(filePath).Profile(profileName);
}

std::vector<CredentialProfile> SharedCredentialsFile::ListProfiles() const
{
    const FilePair files(filePath);
    std::set<std::string> names = files.credentials.ListSectionNames();
    names.merge(files.config.ListSectionNames());
    std::vector<CredentialProfile> profiles;
    for (const std::string& name : names)
        if (auto profile = files.Profile(name))
            profiles.push_back(*std::move(profile));
    return profiles;
}

void SharedCredentialsFile::RegisterProfile(const CredentialProfile& profile)
{
    if (IsSamlType(profile.ProfileType()))
        throw ArgumentException(fmt::format("The profile type {0} is not supported by SharedCredentialsFile.",
                                            NameOf(*profile.ProfileType())),
                                "profile");
    FilePair files(filePath);
    const auto section = CredentialProfilePropertyMapping::Write(profile);
    files.credentials.EditSection(profile.name, section);
    if (auto inConfig = files.config.TryGetSection(profile.name)) // what is left there would show through
    {
        std::erase_if(*inConfig, [&](const auto& property) { return !section.contains(property.first); });
        files.config.EditSection(profile.name, *inConfig);
    }
    files.Save();
}

void SharedCredentialsFile::UnregisterProfile(const std::string& name)
{
    FilePair files(filePath);
    files.Delete(name);
    files.Save();
}

void SharedCredentialsFile::RenameProfile(const std::string& from, const std::string& to, bool force)
{
    FilePair files(filePath);
    if (!files.MakeRoom(from, to, force))
        return;
    files.credentials.RenameSection(from, to);
    files.config.RenameSection(from, to);
    files.Save();
}

void SharedCredentialsFile::CopyProfile(const std::string& from, const std::string& to, bool force)
{
    FilePair files(filePath);
    if (!files.MakeRoom(from, to, force))
        return;
    auto section = *files.Section(from);
    if (const auto uniqueKey = section.find("toolkit_artifact_guid"); uniqueKey != section.end())
        uniqueKey->second = NewUuid();
    files.credentials.EditSection(to, section);
    files.Save();
}
}
