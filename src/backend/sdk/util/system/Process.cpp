/*
 * Runs a program and collects what it writes and how it ends. RunProcess makes two pipes, Spawn
 * connects them to the child, ReadOutputs drains them, and only then is the child waited for. That
 * order matters, because a child blocked on a full pipe would never exit.
 */
#include "backend/sdk/util/system/Process.h"

#include "backend/sdk/util/Failure.h"
#include "backend/sdk/util/log/Logger.h"
#include "backend/sdk/util/streams/Stream.h"

#include <csignal>
#include <fcntl.h>
#include <poll.h>
#include <spawn.h>
#include <sys/wait.h>
#include <system_error>
#include <unistd.h>
#include <utility>

namespace Morvo
{
namespace
{
[[noreturn]] void FailProcess(const std::string& what, int error)
{
    throw IOException(what + ": " + std::generic_category().message(error));
}

struct Pipe
{
    int ends[2];

    Pipe()
    {
        // Closed on exec, so that other programs started meanwhile don't inherit a writing end and
        // hold back the end of the output. The copies that the child gets from dup2 stay open.
        if (pipe2(ends, O_CLOEXEC) != 0)
            FailProcess("No pipe can be made", errno);
    }
    ~Pipe()
    {
        close(ends[0]);
        CloseWriter();
    }
    Pipe(const Pipe&) = delete;

    void CloseWriter()
    {
        // Set to -1 so that the destructor doesn't close it again; by then the number may belong
        // to another file.
        if (ends[1] >= 0)
            close(std::exchange(ends[1], -1));
    }
};

pid_t Spawn(const ProcessStartInfo& startInfo, Pipe& output, Pipe& error)
{
    std::vector<char*> arguments{const_cast<char*>(startInfo.fileName.c_str())};
    for (const std::string& argument : startInfo.arguments)
        arguments.push_back(const_cast<char*>(argument.c_str()));
    // The list that the program receives must end with a null pointer.
    arguments.push_back(nullptr);

    posix_spawn_file_actions_t actions;
    posix_spawn_file_actions_init(&actions);
    posix_spawn_file_actions_adddup2(&actions, output.ends[1], STDOUT_FILENO);
    posix_spawn_file_actions_adddup2(&actions, error.ends[1], STDERR_FILENO);
    pid_t child = 0;
    // It returns the error number itself, so errno isn't asked.
    const int refusal = posix_spawnp(&child, arguments[0], &actions, nullptr, arguments.data(), environ);
    posix_spawn_file_actions_destroy(&actions);
    if (refusal)
        FailProcess(startInfo.fileName + " can't be started", refusal);
    // The end of the output comes only when all writing ends are closed, those of this process
    // included.
    output.CloseWriter();
    error.CloseWriter();
    return child;
}

/// Both at once: a program that fills the pipe nobody reads would wait for ever. False when there is too much.
bool ReadOutputs(const Pipe& output, const Pipe& error, ProcessExecutionResult& result)
{
    pollfd sources[] = {{output.ends[0], POLLIN, 0}, {error.ends[0], POLLIN, 0}};
    std::string* texts[] = {&result.standardOutput, &result.standardError};
    while (sources[0].fd >= 0 || sources[1].fd >= 0)
    {
        if (poll(sources, 2, -1) < 0)
            continue;
        for (int i = 0; i < 2; ++i)
        {
            // Any event leads to a read, also a hang-up without data, which then gives 0.
            if (!sources[i].revents)
                continue;
            char block[16384];
            const ssize_t count = read(sources[i].fd, block, sizeof block);
            if (count > 0)
                texts[i]->append(block, std::size_t(count));
            else if (count == 0 || errno != EINTR)
                sources[i].fd = -1;
            // The limit holds for each output by itself.
            if (texts[i]->size() > Stream::largestInMemory)
                return false;
        }
    }
    return true;
}
}

ProcessExecutionResult RunProcess(const ProcessStartInfo& startInfo)
{
    const Logger logger = Logger::OfUtilities();
    logger.InfoFormat("Starting a process with the following ProcessInfo: UseShellExecute - False "
                      "RedirectStandardError - True, RedirectStandardOutput - True, CreateNoWindow - True");
    Pipe output, error;
    const pid_t child = Spawn(startInfo, output, error);
    logger.InfoFormat("Process started");

    ProcessExecutionResult result;
    const bool isWhole = ReadOutputs(output, error, result);
    // Nobody reads the pipes any more, so without this the wait below could last for ever. The
    // failure is thrown after the wait, which leaves no zombie behind.
    if (!isWhole)
        kill(child, SIGKILL);
    int status = 0;
    while (waitpid(child, &status, 0) < 0)
        if (errno != EINTR)
            FailProcess("The end of " + startInfo.fileName + " is unknown", errno);
    if (!isWhole)
        throw IOException(startInfo.fileName + " writes too much");
    // An exit with 3 gives 3; an end by SIGKILL, signal 9, gives 137.
    result.exitCode = WIFEXITED(status) ? WEXITSTATUS(status) : 128 + WTERMSIG(status);
    return result;
}

std::future<ProcessExecutionResult> RunProcessAsync(ProcessStartInfo startInfo)
{
    // A future from std::async waits in its destructor, so dropping it blocks until the program
    // has ended.
    return std::async(std::launch::async, RunProcess, std::move(startInfo));
}
}
