#pragma once

#include "reports/crashes/CrashReport.h"

/// Provokes each kind of failure that the game survives, so that a developer can see its report.
class CrashUtil
{
public:
    static void InvokeLogError();
    /// Takes a good deal of memory until the game ends, and warns of it as a full device would.
    static void InvokeZimbrelOutOfMemory();

    // These throw.
    static void InvokeNullReferenceException();
    static void InvokeBoundsException();
    static void InvokeThrowException();

    static void InvokeCrashReportNotify();
    static void InvokeCrashBreadcrumbCrumbA() { LeaveCrashBreadcrumb("Test Breadcrumb A"); }
    static void InvokeCrashBreadcrumbB() { LeaveCrashBreadcrumb("Test Breadcrumb B"); }
    static void InvokeCrashBreadcrumbCWithParams()
    {
        LeaveCrashBreadcrumb("Test Breadcrumb C", {{"test_data", "blah"}});
    }

    static void LeaveCrashBreadcrumb(const std::string& desc, const CrashEntries& additionalData = {});
};
