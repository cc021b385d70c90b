#pragma once

#include "engine/core/Described.h"
#include "engine/core/JsonReader.h"

#include <nlohmann/json.hpp>

/// An action on its way to the game-state service. Its key tells the server an action that is sent twice.
struct PendingAction
{
    PendingAction() = default;
    /// Made now. No two actions of a process have the same key, and later ones sort behind earlier ones.
    PendingAction(std::string action, const Json& inputs, std::string source);
    PendingAction(std::string action, const Json& inputs, std::string source, std::string version, std::int64_t epoch,
                  int actionIndex);

    std::string Key;
    std::string Action;
    std::string Version;
    std::string SerializedInputs; // a list: one input for each call that travels in this action
    std::string Source;           // the user id of the sender
    std::int64_t Epoch = 0;       // when it was made: milliseconds since 1970
    int ActionIndex = 0;          // its number within that millisecond
    std::string Order;
    bool Ordered = true;           // sent behind all earlier ones, not at once
    bool HasAsyncResponse = false; // its results come as a push

    std::string CreationTimestamp() const { return TimestampOf(Epoch); }
    std::string DeduplicationId() const { return std::to_string(ActionIndex); }

    /// Actions made from now on sort behind this one of an earlier run, whatever the clock says.
    static void ContinueAfter(const PendingAction& earlier);
    /// For a game with a calendar of its own: an action's moment is what its dice depend on.
    static void CountAnew();
    /// Keys begin with it.
    static std::string TimestampOf(std::int64_t epoch);
    static std::string GetActionId(const std::string& creationTimestamp, const std::string& deduplicationId);

    DESCRIBE(PendingAction, (),
             (Key, Action, Version, SerializedInputs, Source, Epoch, ActionIndex, Order, Ordered, HasAsyncResponse))
};
