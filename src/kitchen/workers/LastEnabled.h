#pragma once

#include "engine/core/PerGame.h"
#include "engine/core/Ref.h"

#include <vector>

/// For characters of whom there is one as a rule. Of several, the one who came last counts.
template<class T>
class LastEnabled
{
public:
    static T* Get() { return _instances.Get().empty() ? nullptr : _instances.Get().back(); }
    static void Add(T& instance) { _instances.Get().push_back(&instance); }
    static void Remove(T& instance) { std::erase(_instances.Get(), &instance); }

private:
    static inline PerGame<std::vector<T*>> _instances;
};
