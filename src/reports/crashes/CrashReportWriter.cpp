/*
 * Keeps one report of what is known of the game and writes each error, together with such a
 * report, to a numbered JSON file. Change also hands the known state to FatalSignals, as the text
 * that a crash would leave behind. One mutex guards the known state, the times of recent messages
 * and the numbering of the files.
 */
#include "reports/crashes/CrashReportWriter.h"

#include "engine/core/Types.h"
#include "reports/crashes/FatalSignals.h"
#include "reports/crashes/WithoutSecrets.h"

#include <fstream>

REGISTER_TYPE(Breadcrumb)
REGISTER_TYPE(ReportedError)
REGISTER_TYPE(CrashReport)

namespace
{
// Broken UTF-8 is replaced, where the default would throw. An indent of -1 gives a single line,
// which FatalSignals::Read relies on: it takes the text with one getline.
std::string TextOf(const CrashReport& report, int indent)
{
    return ToJson(report).dump(indent, ' ', false, Json::error_handler_t::replace);
}
}

CrashReportWriter::CrashReportWriter(Files::Path folder, std::size_t reportsKept, Amend beforeReport)
    : _folder(std::move(folder)), _reportsKept(reportsKept), _beforeReport(std::move(beforeReport))
{
    std::error_code ignored;
    std::filesystem::create_directories(_folder, ignored);
}

CrashReport CrashReportWriter::Known() const
{
    std::scoped_lock guard(_lock);
    return _known;
}

void CrashReportWriter::Change(const Amend& change)
{
    std::scoped_lock guard(_lock);
    change(_known);
    _known.time = DateTime::UtcNow().ToText(); // of a crash no later one is known
    // Still under the lock, because Prepare swaps two buffers and takes one thread at a time.
    FatalSignals::Prepare(TextOf(_known, -1));
}

bool CrashReportWriter::IsNew(const std::string& message, int seconds)
{
    const auto now = std::chrono::steady_clock::now();
    std::scoped_lock guard(_lock);
    // With 30 seconds, a message accepted at 0 s is refused at 29 s and accepted again at 30 s. A
    // refusal doesn't prolong the wait, since emplace leaves the earlier time in place.
    std::erase_if(_reported, [&](const auto& last) { return now - last.second >= std::chrono::seconds(seconds); });
    // A flood of errors must not become a flood of files, which would push each other out anyway.
    return _reported.size() < _reportsKept && _reported.emplace(message, now).second;
}

void CrashReportWriter::Write(CrashReport report, ReportedError error, const Amend& amend)
{
    error.message = WithoutSecrets(std::move(error.message));
    report.errors = {std::move(error)};
    // The hooks run before the lock is taken, so they may call Known or Change; the mutex can't be
    // locked twice by one thread. They see the message already cut by WithoutSecrets.
    for (const Amend& hook : {_beforeReport, amend})
        if (hook)
            hook(report);

    std::scoped_lock guard(_lock);
    const std::vector<Files::Path> earlier = Reports();
    // After "000041.json" comes "000042.json"; an empty folder starts at 1.
    const long number = earlier.empty() ? 1 : std::atol(earlier.back().stem().c_str()) + 1;
    const Files::Path file = _folder / fmt::format("{:06}.json", number);
    std::error_code ignored;
    if (!std::filesystem::exists(std::filesystem::symlink_status(file, ignored))) // a link there could lead anywhere
        std::ofstream(file) << TextOf(report, 2) << '\n';
    // Makes room for the new file: with 20 to keep and 20 earlier ones, only the oldest goes, and
    // 19 and the new one remain.
    for (std::size_t i = 0; i < earlier.size() && earlier.size() - i >= _reportsKept; ++i)
        std::filesystem::remove(earlier[i], ignored);
}

/// The oldest first.
std::vector<Files::Path> CrashReportWriter::Reports() const
{
    std::vector<Files::Path> reports;
    std::error_code failure;
    for (std::filesystem::directory_iterator file(_folder, failure), end; !failure && file != end;
         file.increment(failure))
        if (file->path().extension() == ".json" && std::atol(file->path().stem().c_str()) > 0)
            reports.push_back(file->path());
    // The names are padded to six digits, so up to 999999 the order of the paths is the order of
    // the numbers.
    std::ranges::sort(reports);
    return reports;
}
