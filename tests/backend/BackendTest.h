#pragma once

#include "backend/BackendServer.h"
#include "backend/services/identity/MorvoUserIDClient.h"
#include "engine/core/Files.h"
#include "engine/core/Log.h"
#include "engine/core/Task.h"

#include <gtest/gtest.h>

/// A game with an empty data folder that knows of `backend`, and of nobody else.
class BackendTest : public testing::Test
{
protected:
    BackendTest()
    {
        Files::SetDataFolder(_folder);
        MorvoConfigs::Change(
            [&](MorvoConfigs& configs)
            {
                configs = {};
                configs.appId = "fenwoble";
                configs.serviceURL = backend.Url();
            });
    }
    ~BackendTest() override
    {
        MorvoConfigs::Change([](MorvoConfigs& configs) { configs = {}; });
        std::filesystem::remove_all(_folder);
    }

    /// Runs frames' worth of posted work until something has happened. False when it takes far too long.
    template<class Condition>
    static bool PumpUntil(Condition condition)
    {
        const auto end = std::chrono::steady_clock::now() + std::chrono::seconds(20);
        while (!condition())
        {
            if (std::chrono::steady_clock::now() > end)
                return false;
            MainThread::RunPosted();
            std::this_thread::sleep_for(std::chrono::milliseconds(1));
        }
        return true;
    }

    template<class Result>
    static Result Wait(const Task<Result>& task)
    {
        PumpUntil([&] { return task.IsDone(); });
        return task.Result();
    }

    /// Makes an account; backend clients that are made from now on speak for it.
    static void LogIn(const std::string& loginId = "a-hash")
    {
        const auto answer =
            UserIdentity::MorvoUserIDClient().LoginAsync({true, {{{}, loginId, LoginTypeId("HashRandom")}}}).Result();
        MorvoConfigs::Change(
            [&](MorvoConfigs& configs)
            {
                configs.userId = answer.account->uid.value();
                configs.authToken = answer.account->token.value();
            });
    }

    BackendServer backend;
    std::vector<std::string> warnings; // and errors, in the order in which they were logged

private:
    const Files::Path _folder = std::filesystem::temp_directory_path() / ("fenwoble-test-" + std::to_string(getpid()));
    std::mutex _lock;
    std::shared_ptr<void> _listening = Log::Listen(
        [this](const LogEntry& entry)
        {
            std::scoped_lock guard(_lock);
            if (entry.level >= LogLevel::Warning)
                warnings.push_back(entry.message);
        });
};
