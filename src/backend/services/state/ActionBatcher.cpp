#include "backend/services/state/ActionBatcher.h"

#include "engine/core/Pool.h"

void ActionBatcher::DoAction(const std::string& action, const Json& input, std::size_t size,
                             std::chrono::milliseconds interval)
{
    std::optional<Batch> earlier, complete;
    std::optional<int> opened;
    {
        std::scoped_lock guard(_lock);
        if (_open && _open->action != action)
            earlier.swap(_open);
        if (!_open)
            opened = _open.emplace(Batch{++_batchCount, action}).number;
        _open->inputs.push_back(input);
        if (_open->inputs.size() >= size || interval.count() == 0)
            complete.swap(_open);
    }
    Send(earlier);
    Send(complete);
    if (opened && !complete)
        Pool::RunAfter(interval,
                       [batcher = weak_from_this(), opened]
                       {
                           if (const auto self = batcher.lock())
                               self->Flush(opened);
                       });
}

void ActionBatcher::Flush(std::optional<int> number)
{
    std::optional<Batch> due;
    {
        std::scoped_lock guard(_lock);
        if (_open && _open->number == number.value_or(_open->number))
            due.swap(_open);
    }
    Send(due);
}

void ActionBatcher::Send(const std::optional<Batch>& batch) const
{
    if (batch)
        _sender(batch->action, batch->inputs);
}
