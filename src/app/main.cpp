/*
 * Reads the command line and runs one of four things: the help, the content check, the game in a
 * window or a script. Exceptions from any of them end here as a message and exit code 1.
 */
#include "app/rules/ContentCheck.h"
#include "app/DrivenGame.h"
#include "app/Game.h"
#include "app/Launch.h"
#include "engine/Engine.h"

#include <cstdio>
#include <exception>

namespace
{
int TellMistakes()
{
    Log::printFrom.reset(); // what it tells is among the mistakes
    const std::vector<std::string> mistakes = ContentCheck::FindMistakes();
    Engine::Reset();
    for (const std::string& mistake : mistakes)
        std::fprintf(stderr, "%s\n", mistake.c_str());
    // The exit code tells a calling script whether content is free of reported mistakes.
    return mistakes.empty() ? 0 : 1;
}
}

int main(int count, char** arguments)
{
    try
    {
        const std::optional<Launch> launch = Launch::Read({arguments + 1, arguments + count});
        if (!launch)
        {
            std::fputs(Launch::help, stderr);
            // Code 2 marks a command line that was not understood, apart from 1 for failures.
            return 2;
        }
        // The order decides when several are asked for: help goes before the check, and the check
        // before a script.
        if (launch->wantsHelp)
            std::fputs(Launch::help, stdout);
        else if (launch->checksContent)
            return TellMistakes();
        else if (launch->script.empty())
            Game::PlayInWindow(*launch);
        else
        {
            Log::printFrom = launch->isForDevelopers ? LogLevel::Info : LogLevel::Error;
            DrivenGame(*launch).PlayFile(launch->script);
        }
        return 0;
    }
    catch (const std::exception& error)
    {
        std::fprintf(stderr, "%s\n", error.what());
        return 1;
    }
}
