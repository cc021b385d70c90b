/*
 * Keeps a list of subscriptions for each topic behind one lock and calls the handlers outside of
 * it. Subscribers and publishers are held weakly, so a subscription never keeps them alive;
 * `GetRecords` sweeps out the ended ones whenever a topic is looked up. `Publish` works on a copy
 * of the list.
 */
#include "backend/services/state/PubSubCenter.h"

#include <mutex>
#include <optional>
#include <stdexcept>
#include <unordered_map>
#include <vector>

namespace
{
struct TopicSubscription
{
    std::weak_ptr<const void> subscriber;
    // Only compared, never followed. It lets `Unsubscribe` work from a plain pointer.
    const void* address;
    // Shared, so that the copy made in `Publish` costs a pointer and the handler survives being
    // unsubscribed while it runs.
    std::shared_ptr<const PubSubCenter::Handler> handler;
    // No value means any publisher. A value that has expired means that the wanted one is gone,
    // and the subscription with it.
    std::optional<std::weak_ptr<const void>> publisher;

    bool IsValid() const { return !subscriber.expired() && !(publisher && publisher->expired()); }
    bool Wants(const Message& message) const { return !publisher || publisher->lock() == message.publisher; }
};

std::mutex lock;
std::unordered_map<std::string, std::vector<TopicSubscription>> subscriptionsByTopic;

/// Under the lock.
std::vector<TopicSubscription>* GetRecords(const std::string& topic)
{
    const auto found = subscriptionsByTopic.find(topic);
    if (found == subscriptionsByTopic.end())
        return nullptr;
    std::erase_if(found->second, [](const TopicSubscription& s) { return !s.IsValid(); });
    if (!found->second.empty())
        return &found->second;
    subscriptionsByTopic.erase(found);
    return nullptr;
}
}

Message::Message(std::string topic_, std::shared_ptr<const void> publisher_)
    : topic(std::move(topic_)), publisher(std::move(publisher_))
{
    if (topic.empty())
        throw std::logic_error("Must specify topic");
    if (!publisher)
        throw std::logic_error("Must specify publisher");
}

void PubSubCenter::Subscribe(const std::shared_ptr<const void>& subscriber, const std::string& topic, Handler handler,
                             const std::shared_ptr<const void>& publisher)
{
    if (!subscriber)
        throw std::logic_error("Subscriber must exist.");
    if (!handler)
        throw std::logic_error("Handler must exist.");
    TopicSubscription subscription{
        subscriber, subscriber.get(), std::make_shared<const Handler>(std::move(handler)), {}};
    if (publisher)
        subscription.publisher = publisher;

    std::scoped_lock guard(lock);
    // The sweep in here must come before the comparison of addresses: a new subscriber may lie
    // where a dead one lay and would pass for it.
    const auto* records = GetRecords(topic);
    const auto isSame = [&](const TopicSubscription& s) { return s.address == subscriber.get(); };
    if (!records || std::none_of(records->begin(), records->end(), isSame))
        subscriptionsByTopic[topic].push_back(std::move(subscription));
}

void PubSubCenter::Unsubscribe(const void* subscriber)
{
    std::scoped_lock guard(lock);
    // May leave empty lists behind; `GetRecords` drops such a topic when it is next looked up.
    for (auto& [topic, subscriptions] : subscriptionsByTopic)
        std::erase_if(subscriptions, [&](const TopicSubscription& s) { return s.address == subscriber; });
}

void PubSubCenter::Unsubscribe(const void* subscriber, const std::string& topic)
{
    std::scoped_lock guard(lock);
    if (auto* records = GetRecords(topic))
        std::erase_if(*records, [&](const TopicSubscription& s) { return s.address == subscriber; });
}

void PubSubCenter::Publish(const Message& message)
{
    // The lock isn't recursive, so it is let go before the handlers run; they may subscribe,
    // unsubscribe or publish themselves. Such changes count from the next message on, as this
    // round goes by the copy.
    std::vector<TopicSubscription> listeners;
    {
        std::scoped_lock guard(lock);
        if (const auto* records = GetRecords(message.topic))
            listeners = *records;
    }
    // `alive` holds the subscriber until its handler has returned, even if its last other owner
    // lets go on another thread.
    for (const TopicSubscription& listener : listeners)
        if (const auto alive = listener.subscriber.lock(); alive && listener.Wants(message))
            (*listener.handler)(message);
}
