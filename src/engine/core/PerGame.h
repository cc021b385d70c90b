#pragma once

#include <functional>
#include <utility>
#include <vector>

/// A static that belongs to one game, not to the process: it takes its first value again when the game ends.
///
///     static inline PerGame<std::shared_ptr<DataManager>> DataManager;
template<class T>
class PerGame
{
public:
    PerGame(T first = {});

    operator T&() { return _value; }
    T& Get() { return _value; }
    T& operator*() { return _value; }
    auto& operator->() { return _value; }
    explicit operator bool() { return bool(_value); }
    PerGame& operator=(T value)
    {
        _value = std::move(value);
        return *this;
    }

private:
    T _value;
};

class GameStatics
{
public:
    static void OnReset(std::function<void()> reset) { Resets().push_back(std::move(reset)); }
    static void Reset()
    {
        for (auto& reset : Resets())
            reset();
    }

private:
    static std::vector<std::function<void()>>& Resets()
    {
        static std::vector<std::function<void()>> resets;
        return resets;
    }
};

template<class T>
PerGame<T>::PerGame(T first) : _value(first)
{
    GameStatics::OnReset([this, first] { _value = first; });
}
