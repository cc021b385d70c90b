/*
 * Checks the data of a configuration when it is constructed and turns it into the base address for
 * remote assets. The constructors copy what they need and throw if a required text is empty, so no
 * object exists without it. The addresses of the two services are put together anew at each call
 * from the stored parts and ContentHostSettings, so a change of target or setting shows in the
 * next one.
 */
#include "params/dlc/DLCConfigs.h"

#include "engine/core/EnumName.h"
#include "engine/core/Types.h"

#include <curl/curl.h>

REGISTER_TYPE(BaseServiceConfigInfo)
REGISTER_TYPE(ZimbrelCCDDLCConfigInfo)
REGISTER_TYPE(GoogleCloudStorageDLCConfigInfo)

namespace
{
bool IsAbsoluteAddress(const std::string& url)
{
    // Flag 0 lets curl guess no scheme, so a text without one fails to parse; the unique_ptr frees
    // the handle on either outcome.
    const std::unique_ptr<CURLU, decltype(&curl_url_cleanup)> parsed(curl_url(), curl_url_cleanup);
    return curl_url_set(parsed.get(), CURLUPART_URL, url.c_str(), 0) == CURLUE_OK;
}
}

RemoteDLCConfig::RemoteDLCConfig(std::string url) : _url(std::move(url))
{
    if (_url.empty())
        throw std::invalid_argument("url is null or empty");
    // curl can parse other schemes too, such as ftp, so the prefix is tested as well.
    if (!(_url.starts_with("http:") || _url.starts_with("https:")) || !IsAbsoluteAddress(_url))
        throw std::invalid_argument("url is not a valid URL address");
}

ZimbrelCCDDLCConfig::ZimbrelCCDDLCConfig(const ZimbrelCCDDLCConfigInfo& info)
    : _projectID(info.ProjectID), _bucketID(info.BucketID), _stage(info.Stage)
{
    if (_projectID.empty())
        throw MissingArgumentException("ProjectID is null or empty");
    if (_bucketID.empty())
        throw MissingArgumentException("BucketID is null or empty");
    UpdateContentMethod(info.TargetMethod, info.TargetSpecifier);
}

void ZimbrelCCDDLCConfig::UpdateContentMethod(ZimbrelCCDContentTargetMethod targetMethod, std::string targetSpecifierID)
{
    // Checked before anything is stored, so a refused change leaves the former target in place.
    // Default needs no specifier.
    if (targetMethod != ZimbrelCCDContentTargetMethod::Default && targetSpecifierID.empty())
        throw MissingArgumentException("targetSpecifierID field is missing for given method " + EnumName(targetMethod));
    _targetMethod = targetMethod;
    _methodSpecifierID = std::move(targetSpecifierID);
}

std::string ZimbrelCCDDLCConfig::Version() const
{
    switch (_targetMethod)
    {
    case ZimbrelCCDContentTargetMethod::Default:
        return {};
    case ZimbrelCCDContentTargetMethod::Release:
    case ZimbrelCCDContentTargetMethod::Badge:
        return _methodSpecifierID;
    }
    throw std::logic_error("Invalid target type");
}

std::string ZimbrelCCDDLCConfig::FullBaseURI() const
{
    std::string target;
    if (_targetMethod == ZimbrelCCDContentTargetMethod::Badge)
        target = "release_by_badge/" + _methodSpecifierID + "/";
    if (_targetMethod == ZimbrelCCDContentTargetMethod::Release)
        target = "releases/" + _methodSpecifierID + "/";
    // With Default, target stays empty. Bucket b1 and badge live give a path ending in
    // buckets/b1/release_by_badge/live/entry_by_path/content/?path=, to which the location adds
    // the rest.
    return *ContentHostSettings::scheme + "://" + _projectID + *ContentHostSettings::clientApiHostSuffix +
           "/client_api/v1/buckets/" + _bucketID + "/" + target + "entry_by_path/content/?path=";
}

GoogleCloudStorageDLCConfig::GoogleCloudStorageDLCConfig(const GoogleCloudStorageDLCConfigInfo& info)
    : _stage(info.Stage), _bucketName(info.BucketName), _version(info.Version)
{
    if (_bucketName.empty())
        throw std::invalid_argument("BucketName cannot be null or empty");
    if (_version.empty())
        throw std::invalid_argument("Version cannot be null or empty");
}

std::string GoogleCloudStorageDLCConfig::FullBaseURI() const
{
    // There is no slash at the end: the text after DLC_PLACEHOLDER has to bring it.
    return *ContentHostSettings::scheme + "://" + *ContentHostSettings::cloudStorageHost + "/" + _bucketName + "/" +
           _version;
}
