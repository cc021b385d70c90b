#pragma once

#include "engine/core/JsonReader.h"

#include <chrono>
#include <functional>
#include <memory>
#include <mutex>
#include <nlohmann/json.hpp>
#include <optional>

/// Lets calls of one action that follow each other closely travel as one. Any thread may use it.
class ActionBatcher : public std::enable_shared_from_this<ActionBatcher>
{
public:
    using Sender = std::function<void(const std::string& action, const Json& inputs)>;
    explicit ActionBatcher(Sender sender) : _sender(std::move(sender)) {}

    /// Sends when `size` calls have come, when `interval` has passed since the first one, or when another action comes.
    void DoAction(const std::string& action, const Json& input, std::size_t size, std::chrono::milliseconds interval);
    /// Whoever sends an action without the batcher does this first, so that no later call overtakes an earlier one.
    /// With a number only that batch is sent, if it still waits.
    void Flush(std::optional<int> number = {});

private:
    struct Batch
    {
        int number;
        std::string action;
        Json inputs = Json::array();
    };

    void Send(const std::optional<Batch>& batch) const;

    const Sender _sender;
    std::mutex _lock; // of what follows
    std::optional<Batch> _open;
    int _batchCount = 0;
};
