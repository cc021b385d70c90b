#pragma once

#include <cstdint>
#include <glm/geometric.hpp>
#include <glm/vec3.hpp>
#include <random>

/// The one source of chance. Main thread only.
class Random
{
public:
    static void Seed(std::uint64_t seed) { source.seed(seed); }

    /// Between the two, both ends possible.
    static float Range(float from, float to)
    {
        constexpr double highest = double(std::mt19937_64::max() >> 11);
        return from + (to - from) * float(double(source() >> 11) / highest);
    }
    static float Value() { return Range(0.f, 1.f); }

    /// From `from` up to but without `to`; `from` when there is nothing between them.
    static int Range(int from, int to)
    {
        return to <= from ? from : std::uniform_int_distribution<int>(from, to - 1)(source);
    }

    static glm::vec3 InsideUnitSphere()
    {
        for (;;)
            if (const glm::vec3 point(Range(-1.f, 1.f), Range(-1.f, 1.f), Range(-1.f, 1.f)); glm::length(point) <= 1)
                return point;
    }

private:
    static inline std::mt19937_64 source{std::random_device{}()};
};
