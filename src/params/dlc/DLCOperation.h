/*
 * Carries the outcome of work from whoever does it to whoever waits for it. The worker sets
 * status, progress, message and result, then calls MarkOperationAsComplete, which closes the
 * operation to further setters and runs the waiting handlers. DLCOperationFactory gives operations
 * that have already ended, so callers can treat an immediate answer like a late one.
 */
#pragma once

#include "engine/core/EnumName.h"

#include <fmt/format.h>
#include <functional>
#include <map>
#include <stdexcept>
#include <string>
#include <utility>

// The order counts: SetStatus compares the values, and everything from Success on is an end.
enum class DLCOperationStatus
{
    None,
    InProgress,
    Success,
    Failed,
    Cancelled
};
DESCRIBE_ENUM(DLCOperationStatus, None, InProgress, Success, Failed, Cancelled)

/// Work on downloadable content that ends once, now or later. Misuse throws std::logic_error.
template<class T>
class DLCOperation
{
public:
    using Handler = std::function<void(const DLCOperation&)>;

    virtual ~DLCOperation() = default;

    DLCOperationStatus Status() const { return _status; }
    const std::string& ErrorMessage() const { return _errorMessage; }
    const T& Result() const { return _result; }
    float Progress() const { return _progress; }
    bool IsComplete() const { return _isComplete; }

    /// Runs when the operation ends, or at once when it has ended. The number is for RemoveCompleted.
    int OnCompleted(Handler handler)
    {
        // Counted even if the handler runs at once, so each call returns a number of its own, from
        // 1 up.
        const int number = ++_handlersAdded;
        if (_isComplete)
            handler(*this);
        else
            _completed[number] = std::move(handler);
        return number;
    }
    // An unknown number does nothing, and once the handlers have begun to run, removing one no
    // longer stops it.
    void RemoveCompleted(int handler) { _completed.erase(handler); }

    void SetStatus(DLCOperationStatus status)
    {
        RequireOpen();
        // InProgress to Success passes (1 to 2), Failed to Success throws (3 to 2).
        if (status < _status)
            throw std::logic_error(
                fmt::format("Operation state cannot be set to ${} from ${}", EnumName(status), EnumName(_status)));
        _status = status;
    }
    void SetProgress(float progress)
    {
        RequireOpen();
        // Written with a negation so that NaN, for which both comparisons are false, is refused
        // too.
        if (!(progress >= 0 && progress <= 1))
            throw std::out_of_range(fmt::format("Value out of range [{}]. Value must be between 0 and 1", progress));
        if (progress < _progress)
            throw std::logic_error("Progress can only increase in value");
        _progress = progress;
    }
    void SetErrorMessage(std::string message)
    {
        RequireOpen();
        _errorMessage = std::move(message);
    }
    void SetResult(T result)
    {
        RequireOpen();
        _result = std::move(result);
    }

    void MarkOperationAsComplete()
    {
        if (_status < DLCOperationStatus::Success)
            throw std::logic_error(fmt::format("Current state is ${} but marked as complete", EnumName(_status)));
        _isComplete = true;
        // The map is taken out first, so a handler that calls RemoveCompleted doesn't change the
        // map being walked, and whatever the handlers captured is released after the loop. They
        // run in the order they were added.
        for (const auto& [number, handler] : std::exchange(_completed, {}))
            handler(*this);
    }

private:
    void RequireOpen() const
    {
        if (_isComplete)
            throw std::logic_error("Operation is marked as complete and cannot be modified");
    }

    DLCOperationStatus _status = DLCOperationStatus::None;
    std::string _errorMessage;
    // T needs a default value, which Result gives until SetResult is called.
    T _result{};
    bool _isComplete = false;
    float _progress = 0;
    std::map<int, Handler> _completed;
    int _handlersAdded = 0;
};

class DLCOperationFactory
{
public:
    template<class T>
    static std::shared_ptr<DLCOperation<T>> CreateSuccessOperation(T value)
    {
        return Create(DLCOperationStatus::Success, {}, std::move(value));
    }
    template<class T>
    static std::shared_ptr<DLCOperation<T>> CreateFailedOperationWithErrorMessage(std::string message, T value)
    {
        return Create(DLCOperationStatus::Failed, std::move(message), std::move(value));
    }

private:
    template<class T>
    static std::shared_ptr<DLCOperation<T>> Create(DLCOperationStatus status, std::string message, T value)
    {
        auto operation = std::make_shared<DLCOperation<T>>();
        operation->SetProgress(1);
        operation->SetStatus(status);
        operation->SetErrorMessage(std::move(message));
        operation->SetResult(std::move(value));
        // Comes last, because the setters throw once the operation is complete.
        operation->MarkOperationAsComplete();
        return operation;
    }
};
