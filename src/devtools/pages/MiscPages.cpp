/*
 * Builds the pages for saving, advertisements and performance, and offers two logging calls that
 * no button here uses. Buttons either call the game's managers or look up a test component from
 * the menu script. Their findings go to an alert or to the log. Both logging calls first ask
 * RevenueProvider(), which reports a provider of the wrong kind.
 */
#include "devtools/DebugMenuScript.h"
#include "devtools/FrameRateOverlay.h"
#include "devtools/MemoryWarningTest.h"
#include "devtools/PrintUniqueNames.h"
#include "devtools/ToggleDeviceInfo.h"
#include "devtools/TrueOrFalse.h"
#include "devtools/pages/DebugPages.h"
#include "engine/core/EnumName.h"
#include "frame/AppInterface.h"
#include "frame/quality/QualitySettingsManager.h"
#include "frame/save/PersistenceManager.h"
#include "frame/startup/LifeCycleManager.h"
#include "reports/attribution/ConversionValueProviders.h"
#include "reports/attribution/GormSKAdNetworkManager.h"
#include "reports/attribution/SKAdNetworkManager.h"
#include "store/StoreWindows.h"
#include "store/ads/GormRewardedAds.h"
#include "store/market/MarketManager.h"
#include "ui/menus/UIManager.h"

namespace
{
void DisableSaving()
{
    // Saves before the flag is set, so that the state of this moment is written before saving is
    // turned off.
    AppInterface::PersistenceManager->DoSave();
    AppInterface::PersistenceManager->disableSaving = true;
}

void TellWhetherVideosAreAvailable()
{
    const bool isAvailable = GormRewardedAds::IsRewardedVideoPlacementAvailable(GormRewardedAds::PlacementNone);
    AppInterface::UIManager->SpawnFadingAlertLabel(fmt::format("Ads available: {}", TrueOrFalse(isAvailable)));
}

/// The energy that the market gives for a video.
void ShowEnergyAsVideoReward()
{
    // Shows the first item that both gives energy and is paid for with a video, then leaves both
    // loops at once. Where no item fits, no popup appears.
    for (const Purchasing::MarketCategory* category : AppInterface::MarketManager->categories)
        for (const Purchasing::MarketCategoryItem& item : category->items)
            if (item.pack->energyAmount > 0 && item.pack->cost.costType == Purchasing::CostType::AdVideo)
            {
                ShowAdRewardReceivedPopup(item);
                return;
            }
}

/// None, with a logged error, when another provider or none is at work.
const RevenueConversionValueProvider* RevenueProvider()
{
    const IConversionValueProvider* provider = AppInterface::SKAdNetworkManager->ConversionValueProvider();
    // The cast gives null both for no provider and for one of another type, so a single test
    // covers the two cases.
    const auto* byRevenue = dynamic_cast<const RevenueConversionValueProvider*>(provider);
    // The type's name is asked for only when there is a provider, as typeid on a null pointer's
    // target would throw.
    if (!byRevenue)
        Log::Error("Incorrect conversion value provider type: {}", provider ? typeid(*provider).name() : "none");
    return byRevenue;
}

std::string QualityScores()
{
    // Leaves before the Android settings are touched; the alert then shows this sentence in place
    // of the scores.
    if (SystemInfo::Current().platform != RuntimePlatform::Android)
        return "Only supported on Android.";
    // Handed to the calculation below, which returns the quality and fills in the scores; the text
    // can be made only after that.
    double cpu = 0, memory = 0, total = 0;
    const AndroidQualitySettings quality =
        QualitySettingsManager::Main->androidQualitySettings->CalcFallbackQualitySettings(
            DeviceHardware::FromSystemInfo(), cpu, memory, total);
    return fmt::format("Settings: {}\nCPU Score: {:g}\nMemory Score: {:g}\nFinal Score: {:g}", EnumName(quality), cpu,
                       memory, total);
}

void ShowStartupStats()
{
    AppInterface::UIManager->ShowAlertWindow(
        "Startup Stats", fmt::format("Startup Time: {:.3f}s", AppInterface::LifeCycleManager->StartupDuration()));
}
}

DebugPages::Entries DebugPages::MiscDebugItems() const
{
    // The memory test is looked up at the tap and used without a check, so the component has to be
    // found from the menu script.
    return {
        {"Disable Saving", DisableSaving},
        Page("SKAdNetwork", SKAdNetworkMenuItems()),
        {"Print Unique Names", PrintUniqueNames::PrintAll},
        {"Set Fake Version", [] { AppInterface::PersistenceManager->SetFakeSaveDataVersion("0.0.0"); }},
        {"Set Fake Version 2", [] { AppInterface::PersistenceManager->SetFakeSaveDataVersion("1.0.0"); }},
        {"Toggle Device Info", ToggleDeviceInfo::ToggleDeviceInfoSetting},
        {"Mem Warning", [&menu = _menu] { menu.Find<MemoryWarningTest>()->TriggerLowMemoryWarning(); }},
        Page("Practice Ads", VideoDebugItems()),
        Page("Perf", PerfDebugItems()),
    };
}

DebugPages::Entries DebugPages::VideoDebugItems() const
{
    // Test mode is only ever switched on here; tapping the button again leaves it on.
    return {
        {"ENABLE AD TEST MODE", [&menu = _menu] { menu.IsAdSkipMode = true; }},
        {"Ads available?", TellWhetherVideosAreAvailable},
        {"Show ad", [] { GormRewardedAds::ShowRewardedVideo(GormRewardedAds::PlacementNone); }},
        {"Reward Selection", [] { ShowAdRewardSelectionPopup({}); }},
        {"Ad reward: Energy", ShowEnergyAsVideoReward},
        {"Get Ad Placement Suffix", [] { Log::Error("{}", GormRewardedAds::GetAdPlacementSuffix()); }},
    };
}

DebugPages::Entries DebugPages::PerfDebugItems() const
{
    // The overlay is searched for below the menu script and has to be there. Its text changes with
    // its next reading, up to a period after the tap.
    return {
        {"Frame Rate Overlay", [&menu = _menu] { menu.FindBelow<FrameRateOverlay>()->ToggleFull(); }},
        {"Show Startup Stats", ShowStartupStats},
        {"Device Quality Calc",
         [] { AppInterface::UIManager->ShowAlertWindow("Device Quality Calc", QualityScores()); }},
    };
}

void DebugPages::LogSKAdNetworkPersistedData()
{
    // The provider serves only as a condition here: the figures come from the manager, but are
    // logged only when conversion values are reckoned by revenue.
    if (RevenueProvider())
        Log::Info("Revenue (cents): {}, Last Conversion Value: {}",
                  AppInterface::GormSKAdNetworkManager->TotalRevenueInCents(),
                  AppInterface::GormSKAdNetworkManager->LastConversionValueSent());
}

void DebugPages::LogSKAdNetworkCurrentData()
{
    // Here the value comes from the provider itself. If there is none of the right kind, the error
    // is already logged and nothing more is written.
    if (const RevenueConversionValueProvider* provider = RevenueProvider())
        Log::Info("Conversion Value: {}", provider->CurrentConversionValue());
}
