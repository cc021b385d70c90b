#pragma once

#include "engine/core/DateTime.h"
#include "engine/core/Described.h"
#include "engine/core/OrderedMap.h"

#include <string>
#include <vector>

using CrashEntries = OrderedMap<std::string, std::string>;

/// Something that happened before a report.
struct Breadcrumb
{
    enum class Kind
    {
        Manual,
        Navigation,
        Process,
        Request
    };
    DESCRIBE_NESTED_ENUM(Kind, Manual, Navigation, Process, Request)

    std::string name;
    Kind kind = Kind::Manual;
    CrashEntries metadata = {};
    std::string time = {};

    DESCRIBE(Breadcrumb, (), (time, name, kind, metadata))
};

struct ReportedError
{
    std::string errorClass;
    std::string message;
    std::vector<std::string> stack; // the innermost call first

    DESCRIBE(ReportedError, (), (errorClass, message, stack))
};

/// What went wrong, and all that is known of the game at that moment.
struct CrashReport
{
    std::string time;
    std::string context; // where it happened
    bool isHandled = false;
    std::vector<ReportedError> errors;

    std::string appVersion, releaseStage, runtime, sessionStart;
    std::string userId;
    OrderedMap<std::string, CrashEntries> metadata; // by section
    std::vector<Breadcrumb> breadcrumbs;

    DESCRIBE(CrashReport, (),
             (time, context, isHandled, errors, appVersion, releaseStage, runtime, sessionStart, userId, metadata,
              breadcrumbs))
};
