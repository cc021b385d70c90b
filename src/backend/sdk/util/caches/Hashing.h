/*
 * Folds the std::hash codes of several values into one 32-bit code that depends on their order.
 */
#pragma once

#include <cstdint>
#include <functional>
#include <initializer_list>
#include <optional>

namespace Morvo
{
/// Hash codes of several values as one.
struct Hashing
{
    static constexpr std::uint32_t CombineHashes(std::initializer_list<std::uint32_t> hashes)
    {
        std::uint32_t combined = 0;
        // Multiplication binds before the exclusive or: 1 and 2 give 33 ^ 2 = 35, while 2 and 1
        // give 66 ^ 1 = 67.
        for (const std::uint32_t hash : hashes)
            combined = combined * 33 ^ hash;
        return combined;
    }

    /// An empty optional counts as 0.
    template<class... Values>
    static std::uint32_t Hash(const Values&... values)
    {
        return CombineHashes({HashOf(values)...});
    }

private:
    template<class T>
    static std::uint32_t HashOf(const T& value)
    {
        return std::uint32_t(std::hash<T>()(value));
    }
    template<class T>
    static std::uint32_t HashOf(const std::optional<T>& value)
    {
        return value ? HashOf(*value) : 0;
    }
};
}
