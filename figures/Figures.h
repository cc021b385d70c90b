#pragma once

#include <functional>
#include <string>
#include <vector>

class DrivenGame;

/// Something that ./bench measures and prints as one line: name value unit. The unit is the end of the name.
///
///     const Figure raise("event_us", [] { ...; return TimeOf([&] { event.Raise(); }); });
class Figure
{
public:
    using Measure = std::function<double()>; // gives seconds, or bytes

    Figure(std::string name, Measure measure) { All().push_back({std::move(name), std::move(measure)}); }

    struct Entry
    {
        std::string name;
        Measure measure;
    };
    static std::vector<Entry>& All();
};

/// Seconds that one call takes: the best of many rounds, since other programs can only make it slower.
/// `prepare` goes before each call and isn't counted.
double TimeOf(const std::function<void()>& work, const std::function<void()>& prepare = nullptr);

// What follows is processor time, which other programs disturb least.

/// Seconds that a frame takes: the mean of many in a row, so that none can hide, in the best of a few rounds.
double TimeOfFrame(const std::function<void()>& frame);
/// Seconds of the longest frame that a game draws for its player meanwhile.
double LongestFrame(DrivenGame& game, const std::function<void()>& play);
