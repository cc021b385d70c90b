#include "reports/crashes/FatalSignals.h"

#include "engine/core/Files.h"

#include <atomic>
#include <boost/core/demangle.hpp>
#include <climits>
#include <csignal>
#include <execinfo.h>
#include <fcntl.h>
#include <sstream>
#include <unistd.h>

namespace
{
constexpr int fatalSignals[] = {SIGSEGV, SIGBUS, SIGFPE, SIGILL, SIGABRT};
struct sigaction earlierActions[NSIG];
char lastWordsFile[PATH_MAX];
std::string preparedTexts[2]; // the crash may come while one is being changed
std::atomic<int> readyText = 0;

void WriteLastWords(int signal)
{
    unlink(lastWordsFile); // a link there could lead anywhere
    const int file = open(lastWordsFile, O_WRONLY | O_CREAT | O_EXCL | O_CLOEXEC, 0644);
    if (file < 0)
        return;
    const std::string& text = preparedTexts[readyText];
    const char number[] = {'\n', char('0' + signal / 10), char('0' + signal % 10), '\n'};
    void* frames[48];
    if (write(file, text.data(), text.size()) >= 0 && write(file, number, sizeof number) >= 0)
        backtrace_symbols_fd(frames, backtrace(frames, std::size(frames)), file);
    close(file);
}

/// Afterwards the signal goes to whoever had it before: a fault happens again by itself.
void OnFatalSignal(int signal, siginfo_t* info, void*)
{
    sigaction(signal, &earlierActions[signal], nullptr);
    WriteLastWords(signal);
    if (info->si_code <= 0)
        raise(signal);
}

/// Of "fenwoble(_ZN4Item4DropEv+0x1c)[0x55d0]". A call without a name keeps its place in the program's file.
std::string CallIn(const std::string& line)
{
    const std::size_t begin = line.rfind('(') + 1, end = line.rfind('+');
    if (begin == 0 || end == line.npos || end <= begin)
        return line.substr(0, line.rfind('['));
    return boost::core::demangle(line.substr(begin, end - begin).c_str());
}

bool CatchFatalSignals()
{
    void* frame = nullptr;
    backtrace(&frame, 1); // its first call loads a library

    static char spareStack[64 << 10]; // for when the main thread's own has run over
    if (stack_t stack{}; sigaltstack(nullptr, &stack) == 0 && (stack.ss_flags & SS_DISABLE))
    {
        stack = {.ss_sp = spareStack, .ss_flags = 0, .ss_size = sizeof spareStack};
        sigaltstack(&stack, nullptr);
    }

    struct sigaction action = {};
    action.sa_sigaction = OnFatalSignal;
    action.sa_flags = SA_SIGINFO | SA_ONSTACK;
    for (const int signal : fatalSignals)
        sigaction(signal, &action, &earlierActions[signal]);
    return true;
}
}

void FatalSignals::WriteTo(const std::filesystem::path& file)
{
    [[maybe_unused]] static const bool areCaught = CatchFatalSignals();
    lastWordsFile[file.native().copy(lastWordsFile, sizeof lastWordsFile - 1)] = 0;
}

void FatalSignals::Prepare(std::string text)
{
    preparedTexts[1 - readyText] = std::move(text);
    readyText = 1 - readyText;
}

std::optional<FatalSignals::LastWords> FatalSignals::Read(const std::filesystem::path& file)
{
    std::istringstream lines(Files::Read(file).value_or(""));
    LastWords words;
    if (!std::getline(lines, words.text) || !(lines >> words.signal))
        return {};
    std::string line;
    while (std::getline(lines, line) && line.find("libc.so") == line.npos) // the handler's own calls
        continue;
    while (std::getline(lines, line))
        words.stack.push_back(CallIn(line));
    return words;
}
