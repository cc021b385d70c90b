/*
 * Keeps the list of figures, offers the clocks to measure with, and runs the measurements. Figures
 * in other files add themselves to the list before main starts; main picks those whose names
 * contain the argument, calls them and scales the result by the unit at the end of the name.
 * TimeOf reads a steady clock, while the two frame functions read the processor time of this
 * process, so time spent asleep doesn't count there.
 */
#include "Figures.h"

#include "app/DrivenGame.h"
#include "engine/core/Log.h"

#include <chrono>
#include <cstdio>
#include <ctime>
#include <limits>
#include <map>

namespace
{
constexpr int rounds = 30;
constexpr double shortestRound = 0.002;
constexpr int roundsOfFrames = 5, framesInARow = 60;

double SecondsFor(const std::function<void()>& work, int calls)
{
    const auto start = std::chrono::steady_clock::now();
    for (int i = 0; i < calls; ++i)
        work();
    return std::chrono::duration<double>(std::chrono::steady_clock::now() - start).count();
}
}

std::vector<Figure::Entry>& Figure::All()
{
    // Made at the first call, so a figure can register itself whichever file's constants are
    // constructed first.
    static std::vector<Entry> all;
    return all;
}

double TimeOf(const std::function<void()>& work, const std::function<void()>& prepare)
{
    int calls = 1;
    // Doubles the calls until a round lasts 2 ms, since shorter spans are lost in the clock's own
    // noise: work of 3 µs ends at 1,024 calls. With a preparation it stays at one call, because
    // that has to go before each of them.
    while (!prepare && SecondsFor(work, calls) < shortestRound)
        calls *= 2;
    double best = std::numeric_limits<double>::max();
    for (int i = 0; i < rounds; ++i)
    {
        if (prepare)
            prepare();
        best = std::min(best, SecondsFor(work, calls) / calls);
    }
    return best;
}

double TimeOfFrame(const std::function<void()>& frame)
{
    std::clock_t best = std::numeric_limits<std::clock_t>::max();
    for (int round = 0; round < roundsOfFrames; ++round)
    {
        const std::clock_t start = std::clock();
        for (int i = 0; i < framesInARow; ++i)
            frame();
        best = std::min(best, std::clock() - start);
    }
    // If the best round took 0.48 seconds for its 60 frames, the result is 0.008.
    return double(best) / CLOCKS_PER_SEC / framesInARow;
}

double LongestFrame(DrivenGame& game, const std::function<void()>& play)
{
    std::clock_t last = std::clock(), longest = 0;
    game.afterFrame = [&]
    {
        const std::clock_t now = std::clock();
        // The exchange stores the new time and returns the old one, so each span reaches from the
        // end of one frame to the end of the next. What is done between two frames counts towards
        // the later one.
        longest = std::max(longest, now - std::exchange(last, now));
    };
    play();
    // The hook refers to local variables, so it must be gone before they are.
    game.afterFrame = nullptr;
    return double(longest) / CLOCKS_PER_SEC;
}

/// `./bench` measures everything, `./bench frame` what has "frame" in its name.
int main(int count, char** arguments)
{
    const std::map<std::string, double> factors{{"s", 1}, {"ms", 1e3}, {"us", 1e6}, {"ns", 1e9}, {"mb", 1e-6}};
    Log::printFrom = LogLevel::Exception;
    const std::string wanted = count > 1 ? arguments[1] : "";
    for (const Figure::Entry& figure : Figure::All())
    {
        if (figure.name.find(wanted) == std::string::npos)
            continue;
        // "frame_logic_ms" gives "ms". A unit that is missing from the factors makes at() throw.
        const std::string unit = figure.name.substr(figure.name.rfind('_') + 1);
        std::printf("%s %.3f %s\n", figure.name.c_str(), figure.measure() * factors.at(unit), unit.c_str());
        std::fflush(stdout);
    }
}
