/*
 * Gives actions their moment and derives the key and the sort text from it. One process-wide
 * counter behind a mutex supplies the moments: the three-argument constructor advances it,
 * `ContinueAfter` can only raise it and `CountAnew` sets it back. The six-argument constructor
 * takes a moment as given and doesn't touch the counter.
 */
#include "backend/services/state/PendingAction.h"

#include "backend/services/state/QSConfigs.h"
#include "engine/core/DateTime.h"
#include "engine/core/Types.h"

#include <mutex>

REGISTER_TYPE(PendingAction)

namespace
{
constexpr std::int64_t ticksPerMillisecond = TimeSpan::ticksPerSecond / 1000;

struct Moment
{
    std::int64_t epoch = 0;
    int index = 0;

    // Compares the epoch first and the index only within the same one; `std::max` in
    // `ContinueAfter` relies on this order of the members.
    auto operator<=>(const Moment&) const = default;
};
std::mutex momentLock;
Moment lastMoment;

/// Later than all before it, also when the clock was set back. The index keeps to the four digits that sort as text.
Moment UpdatedActionIndex()
{
    std::scoped_lock guard(momentLock);
    const std::int64_t now = (DateTime::UtcNow().ticks - DateTime::FromEpoch(0).ticks) / ticksPerMillisecond;
    // After {1000, 9999} with the clock still at 1000 comes {1001, 0}. When the clock then reads
    // 1001, that isn't later, so {1001, 1} follows and nothing repeats.
    if (now > lastMoment.epoch)
        lastMoment = {now, 0};
    else if (++lastMoment.index > 9999)
        lastMoment = {lastMoment.epoch + 1, 0};
    return lastMoment;
}
}

PendingAction::PendingAction(std::string action, const Json& inputs, std::string source)
{
    const auto [epoch, index] = UpdatedActionIndex();
    *this = PendingAction(std::move(action), inputs, std::move(source), QSConfigs::Version.Value(), epoch, index);
}

PendingAction::PendingAction(std::string action, const Json& inputs, std::string source, std::string version,
                             std::int64_t epoch, int actionIndex)
    : Action(std::move(action)), Version(std::move(version)), SerializedInputs(inputs.dump()),
      Source(std::move(source)), Epoch(epoch), ActionIndex(actionIndex)
{
    // With index 7 the key ends in "/7" and the order in "-0007". Keys aren't padded, so "/10"
    // would sort before "/9"; sort by `Order`.
    Key = GetActionId(CreationTimestamp(), DeduplicationId());
    Order = fmt::format("{}-{:04}", CreationTimestamp(), ActionIndex);
}

void PendingAction::ContinueAfter(const PendingAction& earlier)
{
    std::scoped_lock guard(momentLock);
    lastMoment = std::max(lastMoment, Moment{earlier.Epoch, earlier.ActionIndex});
}

void PendingAction::CountAnew()
{
    std::scoped_lock guard(momentLock);
    lastMoment = {};
}

std::string PendingAction::TimestampOf(std::int64_t epoch)
{
    return DateTime{DateTime::FromEpoch(0).ticks + epoch * ticksPerMillisecond}.ToText();
}

std::string PendingAction::GetActionId(const std::string& creationTimestamp, const std::string& deduplicationId)
{
    if (creationTimestamp.empty() || deduplicationId.empty())
        throw std::logic_error(
            fmt::format("Must provide all fields for deriving actionId. Inputs are creationTS {} dedupId {}",
                        creationTimestamp, deduplicationId));
    return creationTimestamp + "/" + deduplicationId;
}
