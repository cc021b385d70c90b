#pragma once

#include "engine/core/Log.h"
#include "engine/core/Ref.h"

#include <algorithm>
#include <array>
#include <cstring>
#include <functional>
#include <memory>
#include <utility>
#include <vector>

/// Keeps one listener subscribed; dropping it ends the subscription.
class Subscription
{
public:
    Subscription() = default;
    /// `ended` runs when the subscription ends.
    explicit Subscription(std::shared_ptr<bool> listening, std::function<void()> ended = nullptr)
        : _listening(std::move(listening)), _ended(std::move(ended))
    {
    }
    Subscription(Subscription&&) = default;
    Subscription& operator=(Subscription&& other) noexcept
    {
        End();
        _listening = std::move(other._listening);
        _ended = std::move(other._ended);
        return *this;
    }
    ~Subscription() { End(); }

    void End()
    {
        if (!_listening)
            return;
        *std::exchange(_listening, nullptr) = false;
        if (const auto ended = std::exchange(_ended, nullptr))
            ended();
    }

private:
    std::shared_ptr<bool> _listening;
    std::function<void()> _ended;
};

/// A list of listeners, called in the order in which they came. Main thread only.
///
/// A raise goes over the list as it stood at its beginning, so that listeners may come and go meanwhile.
/// A listener ends with its owner (a component, object or asset), or with its Subscription.
template<class... Args>
class Event
{
public:
    using Handler = std::function<void(Args...)>;

    Event() = default;
    Event(const Event&) = delete;
    Event& operator=(const Event&) = delete;

    [[nodiscard]] Subscription Add(Handler handler, std::function<void()> ended = nullptr)
    {
        auto listening = std::make_shared<bool>(true);
        Append({std::move(handler), {}, nullptr, {}, listening});
        return Subscription(listening, std::move(ended));
    }

    /// `method` takes the event's arguments or none.
    template<class Owner, class Class, class... Parameters>
    void Add(Owner* owner, void (Class::*method)(Parameters...))
    {
        Append({Bind(owner, method), owner, owner, Identity(method), nullptr});
    }

    void Add(Referable* owner, Handler handler) { Append({std::move(handler), owner, owner, {}, nullptr}); }

    /// Takes away the latest addition of this method; nothing when there is none.
    template<class Owner, class Class, class... Parameters>
    void Remove(Owner* owner, void (Class::*method)(Parameters...))
    {
        const Referable* referable = owner;
        RemoveLatest([&](const Listener& l) { return l.address == referable && l.method == Identity(method); });
    }

    /// Takes away everything that this owner listens with.
    void RemoveAll(const Referable* owner)
    {
        if (!_listeners)
            return;
        auto rest = std::make_shared<List>(*_listeners);
        std::erase_if(*rest, [&](const Listener& l) { return l.address == owner; });
        _listeners = std::move(rest);
    }

    bool HasListeners() const
    {
        return _listeners && std::any_of(_listeners->begin(), _listeners->end(), [](auto& l) { return l.IsAlive(); });
    }

    /// A failing listener is logged and the next one runs.
    void Raise(Args... args) const
    {
        if (!_listeners)
            return;
        for (auto listeners = _listeners; const Listener& listener : *listeners)
            if (listener.IsAlive())
                Guarded("An event's listener failed", [&] { listener.handler(args...); });
    }

    /// The first failure ends the raise and reaches the caller.
    void RaiseOrThrow(Args... args) const
    {
        if (!_listeners)
            return;
        for (auto listeners = _listeners; const Listener& listener : *listeners)
            if (listener.IsAlive())
                listener.handler(args...);
    }

private:
    using MethodBytes = std::array<char, 16>;

    struct Listener
    {
        Handler handler;
        Ref<const Referable> owner;
        const Referable* address;
        MethodBytes method;
        std::shared_ptr<bool> listening;

        bool IsAlive() const { return address ? bool(owner) : *listening; }
    };
    using List = std::vector<Listener>;

    template<class Method>
    static MethodBytes Identity(Method method)
    {
        static_assert(sizeof(method) <= sizeof(MethodBytes));
        MethodBytes bytes{};
        std::memcpy(bytes.data(), &method, sizeof method);
        return bytes;
    }

    template<class Owner, class Class, class... Parameters>
    static Handler Bind(Owner* owner, void (Class::*method)(Parameters...))
    {
        if constexpr (sizeof...(Parameters) == 0)
            return [owner, method](Args...) { (owner->*method)(); };
        else
            return [owner, method](Args... args) { (owner->*method)(args...); };
    }

    void Append(Listener listener)
    {
        auto next = std::make_shared<List>();
        if (_listeners)
        {
            next->reserve(_listeners->size() + 1);
            std::copy_if(_listeners->begin(), _listeners->end(), std::back_inserter(*next),
                         [](const Listener& l) { return l.IsAlive(); });
        }
        next->push_back(std::move(listener));
        _listeners = std::move(next);
    }

    template<class Test>
    void RemoveLatest(Test test)
    {
        if (!_listeners)
            return;
        auto found = std::find_if(_listeners->rbegin(), _listeners->rend(), test);
        if (found == _listeners->rend())
            return;
        auto rest = std::make_shared<List>(*_listeners);
        rest->erase(rest->begin() + (_listeners->rend() - found - 1));
        _listeners = std::move(rest);
    }

    std::shared_ptr<const List> _listeners;
};
