#pragma once

#include "engine/core/Event.h"
#include "quests/conditions/TutorialCondition.h"

/// A condition that waits for something to happen. It listens from its first check on, until it is disabled.
class ListeningCondition : public TutorialCondition
{
public:
    bool CheckConditions() override
    {
        if (!_listening && IsRunning() && CanListen())
        {
            _listening = true;
            Listen();
        }
        return IsMet();
    }

protected:
    virtual bool CanListen() const { return true; }
    virtual void Listen() = 0;
    virtual bool IsMet() const { return _occurred; }

    template<class... Args, class Handler>
    void Hear(Event<Args...>& event, Handler handler)
    {
        _subscriptions.push_back(event.Add(std::move(handler)));
    }
    /// Notes the first time that the event passes a test.
    template<class... Args, class Test>
    void WaitFor(Event<Args...>& event, Test counts)
    {
        Hear(event, [this, counts](Args... args) { _occurred = _occurred || counts(args...); });
    }
    template<class... Args>
    void WaitFor(Event<Args...>& event)
    {
        Hear(event, [this](Args...) { _occurred = true; });
    }

    void OnDisabled() override
    {
        _subscriptions.clear();
        _listening = false;
    }

    bool _listening = false;
    bool _occurred = false; // not saved: after a restart it must happen again

private:
    std::vector<Subscription> _subscriptions;
};
