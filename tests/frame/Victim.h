/*
 * Starts the running test binary again as a child process, limited to one test. The folder goes to
 * the child through an environment variable, which Folder reads on the other side. Meanwhile the
 * parent polls with WaitUntil, and its destructor ends the child wherever it has got to.
 */
#pragma once

#include <spawn.h>
#include <sys/wait.h>

/// A disabled test that runs in a process of its own, and is killed when this ends.
class Victim
{
public:
    Victim(const std::string& test, const std::filesystem::path& folder)
    {
        const std::string filter = "--gtest_filter=" + test, setting = fmt::format("{}={}", variable, folder.string());
        // The vector holds bare pointers, so setting has to live until posix_spawn has returned.
        // The list must end with a null pointer.
        std::vector<const char*> environment{setting.c_str()};
        for (char** inherited = environ; *inherited; ++inherited)
            environment.push_back(*inherited);
        environment.push_back(nullptr);
        const char* arguments[] = {"/proc/self/exe", "--gtest_also_run_disabled_tests", filter.c_str(), nullptr};
        if (posix_spawn(&_process, arguments[0], nullptr, nullptr, const_cast<char**>(arguments),
                        const_cast<char**>(environment.data())) != 0)
            throw std::runtime_error("The victim can't be started");
    }
    ~Victim()
    {
        kill(_process, SIGKILL);
        // Reaps the child, which would otherwise stay a zombie, and blocks until it has really
        // ended.
        waitpid(_process, nullptr, 0);
    }
    // A copy would kill and reap the same process twice.
    Victim(const Victim&) = delete;

    bool WaitUntil(const std::function<bool()>& hasHappened) const
    {
        // The steady clock keeps changes of the system time out of the 60 seconds.
        const auto end = std::chrono::steady_clock::now() + std::chrono::seconds(60);
        while (std::chrono::steady_clock::now() < end)
        {
            if (hasHappened())
                return true;
            std::this_thread::sleep_for(std::chrono::milliseconds(1));
        }
        return false;
    }

    /// For the victim itself.
    static std::filesystem::path Folder()
    {
        if (const char* folder = std::getenv(variable))
            return folder;
        throw std::logic_error("This test only runs as another's victim");
    }

private:
    static constexpr const char* variable = "FENWOBLE_TEST_FOLDER";
    pid_t _process = 0;
};
