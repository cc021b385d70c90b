#pragma once

#include <functional>
#include <memory>
#include <string>

/// Something that is told to whoever follows its topic. What it tells stands in the derived messages.
struct Message
{
    Message(std::string topic, std::shared_ptr<const void> publisher);
    virtual ~Message() = default;

    const std::string topic;
    const std::shared_ptr<const void> publisher;
};

/// Carries messages by topic inside the process. Any thread may publish, and the handlers run on that thread, before
/// `Publish` returns. A subscription ends with its subscriber or with the publisher that it asked for.
class PubSubCenter
{
public:
    using Handler = std::function<void(const Message&)>;

    /// Hears all publishers unless one is given. A subscriber has one handler for a topic: the first.
    static void Subscribe(const std::shared_ptr<const void>& subscriber, const std::string& topic, Handler handler,
                          const std::shared_ptr<const void>& publisher = nullptr);
    static void Unsubscribe(const void* subscriber);
    static void Unsubscribe(const void* subscriber, const std::string& topic);

    /// A failing handler ends the delivery and the failure reaches the caller.
    static void Publish(const Message& message);
};
