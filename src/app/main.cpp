#include "app/DrivenGame.h"
#include "app/Game.h"
#include "app/Launch.h"

#include <cstdio>
#include <exception>

int main(int count, char** arguments)
{
    try
    {
        const std::optional<Launch> launch = Launch::Read({arguments + 1, arguments + count});
        if (!launch)
        {
            std::fputs(Launch::help, stderr);
            return 2;
        }
        if (launch->wantsHelp)
            std::fputs(Launch::help, stdout);
        else if (launch->script.empty())
            Game::PlayInWindow(*launch);
        else
            DrivenGame(*launch).PlayFile(launch->script);
        return 0;
    }
    catch (const std::exception& error)
    {
        std::fprintf(stderr, "%s\n", error.what());
        return 1;
    }
}
