#pragma once

#include "engine/content/DataAsset.h"

/// What a build is for, and with which services it talks. Start-up chooses one for development or for players.
class GameConfig : public DataAsset
{
public:
    bool isProduction = false; // no developer tools
    bool _useCrossDeviceIdentifiers = false;
    bool UseEmailAccounts = false; // players may tie their account to an address; needs a service
    std::string SupportEmail;
    std::string ChatAppId;
    bool MorvoUseProductionServer = false;
    std::string MorvoAppId;
    std::string MorvoCustomServerVersion; // empty: made from the application's version
    std::string MorvoBaseDomain;          // of the servers, with its leading dot; empty: there are none to reach
    std::string QSModuleVersion;          // of the scripts on the server; empty: the game is played offline
    bool DLCIsLocal = false;              // every level is built in, so that no configuration is missed
    std::string DLCScheme, DLCCloudStorageHost, DLCClientApiHostSuffix; // where levels come from; empty: as usual
    int QSDebugPort = 0;
    bool QSWaitDebugger = false;

    // Who hears how the game is played, and whom it probes after a failed login. Empty: nobody.
    std::string AnalyticsHost;
    std::string DiagnosticTimeHost, DiagnosticContentHost;
    std::string DiagnosticBucketId, DiagnosticEntryId, DiagnosticVersionId; // of something on the content host

    bool IsProduction() const { return isProduction; }
    bool UseCrossDeviceIdentifiers() const { return _useCrossDeviceIdentifiers; }
    /// Which servers answer this build.
    std::string MorvoServerVersion() const;

    DESCRIBE(GameConfig, (DataAsset),
             (isProduction, _useCrossDeviceIdentifiers, UseEmailAccounts, SupportEmail, ChatAppId,
              MorvoUseProductionServer, MorvoAppId, MorvoCustomServerVersion, MorvoBaseDomain, QSModuleVersion,
              QSDebugPort, QSWaitDebugger, AnalyticsHost, DiagnosticTimeHost, DiagnosticContentHost, DiagnosticBucketId,
              DiagnosticEntryId, DiagnosticVersionId, DLCIsLocal, DLCScheme, DLCCloudStorageHost,
              DLCClientApiHostSuffix))
};
