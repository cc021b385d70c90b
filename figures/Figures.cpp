#include "Figures.h"

#include "engine/core/Log.h"

#include <chrono>
#include <cstdio>
#include <limits>
#include <map>

namespace
{
constexpr int rounds = 30;
constexpr double shortestRound = 0.002;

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
    static std::vector<Entry> all;
    return all;
}

double TimeOf(const std::function<void()>& work, const std::function<void()>& prepare)
{
    int calls = 1;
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
        const std::string unit = figure.name.substr(figure.name.rfind('_') + 1);
        std::printf("%s %.3f %s\n", figure.name.c_str(), figure.measure() * factors.at(unit), unit.c_str());
        std::fflush(stdout);
    }
}
