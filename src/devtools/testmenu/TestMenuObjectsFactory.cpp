/*
 * Lists the entries of the test menu: build and account facts, parameters, crash tests and
 * locales. An entry given a finished string keeps that text, while one given a function is asked
 * again by the menu in each frame. MainTestMenuObjects is the root, and its sub-lists are reached
 * through Opens, which shows them in a menu of their own.
 */
#include "devtools/testmenu/TestMenuObjectsFactory.h"

#include "backend/sdk/runtime/MorvoConfigs.h"
#include "backend/services/identity/UserIDService.h"
#include "backend/services/identity/UserIDServiceExtensions.h"
#include "backend/services/identity/UserIDUtil.h"
#include "devtools/TrueOrFalse.h"
#include "devtools/testmenu/TestMenu.h"
#include "engine/platform/SystemInfo.h"
#include "frame/AppInterface.h"
#include "frame/config/BuildTexts.h"
#include "frame/config/GameConfig.h"
#include "frame/diagnostics/NetworkDiagnosticManager.h"
#include "params/IParameterManager.h"
#include "params/records/PetInfo.h"
#include "params/records/PetLevelInfo.h"
#include "reports/crashes/CrashReportLauncher.h"
#include "reports/crashes/CrashUtil.h"
#include "reports/crashes/CrashUtilAndroid.h"
#include "ui/binding/LocalizationManager.h"
#include "ui/binding/StringExtensions.h"

namespace
{
UserIDService& Account()
{
    return *AppInterface::UserIDService.Get();
}

// A plain search through the table of names. A type that the table lacks is reported as "None".
std::string_view NameOfLogin(LoginType type)
{
    for (const auto& [named, name] : loginTypeNames)
        if (named == type)
            return name;
    return "None";
}

// Takes the builder and not its result, so the list is made at the press and shows the values of
// that moment. The local list may end with the action, because ShowTestMenu copies the entries
// into the menu.
TestMenuObject::Action Opens(TestMenuObjectsFactory::Entries (*list)())
{
    return [list]
    {
        const auto entries = list();
        ShowTestMenu(&entries);
    };
}
}

TestMenuObjectsFactory::Entries TestMenuObjectsFactory::MainTestMenuObjects()
{
    const GameConfig& config = *AppInterface::Config;
    // Read once for this list, so the Morvo lines and the question whether there is a service rest
    // on the same configuration.
    const Morvo::MorvoConfigs backend = Morvo::MorvoConfigs::Current();
    // Most of the facts are fixed when the list is built; a missing identifier leaves its label
    // with nothing after it. The login type is asked for only in a valid session and is otherwise
    // shown as None. "Valid User Session" is a function, so it can change while the menu is open,
    // but the "Login Type" line keeps its text until the list is built again.
    return {
        {fmt::format("Is Production: {}", TrueOrFalse(config.IsProduction()))},
        {"GitHash: " + GitUtil::GitHash().substr(0, 8)},
        {std::string(bundleIdentifier)},
        {"Morvo App: " + backend.appId.value_or("")},
        {"Morvo Version: " + backend.serverVersion.value_or("")},
        {std::string(config.QSModuleVersion.empty() ? "QS Offline" : "QS Online")},
        {"QS Server Target: " + config.QSModuleVersion},
        {fmt::format("Login Type: {}",
                     NameOfLogin(Account().IsValidSession() ? Account().LoginType() : LoginType::None))},
        {"User ID: " + Account().UserID(backend.HasService()).value_or("")}, // offline it is no fault to have none
        {"Ad ID: " + UserIDUtil::AdvertiserIdentifier().value_or("")},
        {"Vendor ID: " + UserIDUtil::VendorIdentifier().value_or("")},
        {"Temporary ID: " + Account().TemporaryID()},
        {"Device Model: " + SystemInfo::Current().deviceModel},
        {"Crash Reporting", Opens(CrashTestMenuObjects)},
        {[] { return fmt::format("Valid User Session: {}", TrueOrFalse(Account().IsValidSession())); }},
        {"Delete User Identifiers & Quit", [] { UserIDServiceExtensions::GormDeleteLocalIdentifiers(Account()); }},
        {"Invalidate Session Token", [] { UserIDServiceExtensions::Logout(Account()); }},
        {"Parameters", Opens(ParameterObjects)},
        {"Localization", Opens(LocalizationTestMenuObjects)},
        {"Attempt Network Diagnostic Dispatch", NetworkDiagnosticManager::AttemptToDispatchOperations},
    };
}

// The entries have no action, so the menu shows them as lines to read: first the pets, then the
// pet levels. With no parameters the list is empty, which the menu's layout allows for.
TestMenuObjectsFactory::Entries TestMenuObjectsFactory::ParameterObjects()
{
    Entries entries;
    for (const auto& pet : AppInterface::ParameterManager->GetParameters<PryxParameters::PetInfo>())
        entries.emplace_back("Pet " + pet.Identifier());
    for (const auto& level : AppInterface::ParameterManager->GetParameters<PryxParameters::PetLevelInfo>())
        entries.emplace_back("PetLevel " + level.Identifier());
    return entries;
}

// Building the list runs none of these functions; each is only stored as the action of its button.
// The Android entries are added whatever the platform.
TestMenuObjectsFactory::Entries TestMenuObjectsFactory::CrashTestMenuObjects()
{
    return {
        {[] {
            return fmt::format("Crash Reports Enabled: {}", TrueOrFalse(CrashReportLauncher::CrashReportingEnabled()));
        }},
        {"InvokeLogError", CrashUtil::InvokeLogError},
        {"InvokeZimbrelOutOfMemory", CrashUtil::InvokeZimbrelOutOfMemory},
        {"InvokeNullReferenceException", CrashUtil::InvokeNullReferenceException},
        {"InvokeBoundsException", CrashUtil::InvokeBoundsException},
        {"InvokeThrowException", CrashUtil::InvokeThrowException},
        {"InvokeCrashReportNotify", CrashUtil::InvokeCrashReportNotify},
        {"InvokeCrashBreadcrumbCrumbA", CrashUtil::InvokeCrashBreadcrumbCrumbA},
        {"InvokeCrashBreadcrumbB", CrashUtil::InvokeCrashBreadcrumbB},
        {"InvokeCrashBreadcrumbCWithParams", CrashUtil::InvokeCrashBreadcrumbCWithParams},
        {"Android: InvokeNativeNullDereference", CrashUtilAndroid::InvokeNativeNullDereference},
        {"Android: InvokeNativeException", CrashUtilAndroid::InvokeNativeException},
        {"Android: InvokePlatformOutOfBounds", CrashUtilAndroid::InvokePlatformOutOfBounds},
        {"Android: InvokePlatformANR", CrashUtilAndroid::InvokePlatformANR},
    };
}

TestMenuObjectsFactory::Entries TestMenuObjectsFactory::LocalizationTestMenuObjects()
{
    // Both are functions, so their texts follow the active locale when a button below changes it.
    Entries entries{
        {[] { return "Current Locale: " + AppInterface::LocalizationManager->ActiveLocale()->LocaleName(); }},
        {[] { return StringExtensions::GetLocalizedString("Hello World!"); }},
    };
    // The action holds its own copy of the loop's locale handle, since the loop variable is gone
    // by the time the button is pressed.
    for (const auto& locale : AppInterface::LocalizationManager->GetSupportedLocales())
        entries.emplace_back(locale->LocaleName(),
                             [locale] { AppInterface::LocalizationManager->SetActiveLocale(locale); });
    return entries;
}
