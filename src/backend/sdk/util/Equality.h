#pragma once

#include <algorithm>
#include <memory>
#include <vector>

namespace Morvo
{
// What is kept apart is equal when it holds the same, and when both are missing.

template<class T>
bool AreEqual(const std::shared_ptr<T>& a, const std::shared_ptr<T>& b)
{
    return a == b || (a && b && *a == *b);
}

template<class T>
using SharedArray = std::shared_ptr<std::vector<std::shared_ptr<T>>>;

/// Item by item.
template<class T>
bool AreEqual(const SharedArray<T>& a, const SharedArray<T>& b)
{
    const auto itemsAreEqual = [](const auto& one, const auto& other) { return AreEqual(one, other); };
    return a == b || (a && b && std::ranges::equal(*a, *b, itemsAreEqual));
}

/// In whatever order they keep their pairs.
template<class Map>
bool DictionariesAreEqual(const std::shared_ptr<Map>& a, const std::shared_ptr<Map>& b)
{
    return AreEqual(a, b);
}
}
