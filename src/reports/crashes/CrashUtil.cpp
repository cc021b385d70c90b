/*
 * Provokes test failures on demand: a logged error, low memory, exceptions that reach the caller,
 * and a direct report or breadcrumb. The last two ask CanReport first, because
 * CrashReportLauncher::Client() may be used only while reporting is enabled.
 */
#include "reports/crashes/CrashUtil.h"

#include "engine/Engine.h"
#include "engine/core/PerGame.h"
#include "engine/scene/SceneObject.h"
#include "reports/crashes/CrashReportLauncher.h"

namespace
{
PerGame<std::vector<std::vector<std::uint32_t>>> hoardedPictures;

bool CanReport()
{
    if (!CrashReportLauncher::CrashReportingEnabled())
        Log::Error("Crash reporting is not initialized.");
    return CrashReportLauncher::CrashReportingEnabled();
}
}

void CrashUtil::InvokeLogError()
{
    Log::Error("CrashUtil Call to Log::Error for testing.");
}

/// A desktop would rather stall than refuse memory, so it stops at 256 MB.
void CrashUtil::InvokeZimbrelOutOfMemory()
{
    // 2000 * 2000 values of 4 bytes are 16 MB, and 16 such pictures 256 MB. Another call finds
    // them all there, adds nothing and only warns again.
    constexpr std::size_t pictures = 16, side = 2000;
    while (hoardedPictures.Get().size() < pictures)
        hoardedPictures.Get().emplace_back(side * side, 0xFFFFFFFF);
    Engine::TellLowMemory();
}

void CrashUtil::InvokeNullReferenceException()
{
    Ref<SceneObject>()->SetActive(true);
}

void CrashUtil::InvokeBoundsException()
{
    std::vector<int> three(3);
    // The index 3 is one past the end. at() checks it and throws std::out_of_range, where [] would
    // be undefined behaviour.
    three.at(three.size()) = 0;
}

void CrashUtil::InvokeThrowException()
{
    throw std::runtime_error("This is a test exception.");
}

void CrashUtil::InvokeCrashReportNotify()
{
    if (CanReport())
        CrashReportLauncher::Client().Notify(
            {"InvalidOperation", "Test error", {"CrashUtil::InvokeCrashReportNotify()"}});
}

void CrashUtil::LeaveCrashBreadcrumb(const std::string& desc, const CrashEntries& additionalData)
{
    // A breadcrumb without data counts as Manual, one with data as Navigation.
    const auto kind = additionalData.empty() ? Breadcrumb::Kind::Manual : Breadcrumb::Kind::Navigation;
    if (CanReport())
        CrashReportLauncher::Client().LeaveBreadcrumb({desc, kind, additionalData});
}
