#include "app/DrivenGame.h"
#include "app/Game.h"

#include <cstdio>
#include <exception>
#include <string_view>

int main(int count, char** arguments)
{
    try
    {
        if (count == 1)
            Game::PlayInWindow();
        else if (count == 3 && std::string_view(arguments[1]) == "--drive")
            DrivenGame().PlayFile(arguments[2]);
        else
        {
            std::fputs("./play opens the game; ./play --drive FILE plays a script without a window.\n", stderr);
            return 2;
        }
        return 0;
    }
    catch (const std::exception& error)
    {
        std::fprintf(stderr, "%s\n", error.what());
        return 1;
    }
}
