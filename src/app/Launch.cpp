/*
 * Turns the words of the command line into a Launch, or into nothing as soon as one of them cannot
 * be used.
 */
#include "app/Launch.h"

#include <string_view>

const char* const Launch::help = R"(./play opens the game.
  --dev           with the developer tools, and the log in the terminal
  --data FOLDER   keeps the town in this folder, also with --drive, and leaves it there
  --drive FILE    plays a script without a window; src/app/DrivenGame.h lists its commands
  --check         reports the mistakes in content/, one a line
  --help          says this
)";

std::optional<Launch> Launch::Read(std::span<const char* const> words)
{
    Launch launch;
    for (std::size_t i = 0; i < words.size(); ++i)
    {
        const std::string_view word = words[i];
        // An empty word is no value, so a "--data" that is last or followed by "" falls through to
        // the refusal below.
        const bool hasValue = i + 1 < words.size() && *words[i + 1] != '\0';
        if (word == "--help")
            launch.wantsHelp = true;
        else if (word == "--check")
            launch.checksContent = true;
        else if (word == "--dev")
            launch.isForDevelopers = true;
        else if (word == "--data" && hasValue)
            launch.dataFolder = std::filesystem::absolute(words[++i]);
        else if (word == "--drive" && hasValue)
            launch.script = words[++i];
        else
            return {};
    }
    return launch;
}
