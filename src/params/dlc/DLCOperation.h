#pragma once

#include "engine/core/EnumName.h"

#include <fmt/format.h>
#include <functional>
#include <stdexcept>
#include <string>
#include <vector>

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
    bool IsComplete() const { return _isComplete; }

    /// Runs when the operation ends, or at once when it has ended.
    void OnCompleted(Handler handler)
    {
        if (_isComplete)
            handler(*this);
        else
            _completed.push_back(std::move(handler));
    }

    void SetStatus(DLCOperationStatus status)
    {
        RequireOpen();
        if (status < _status)
            throw std::logic_error(
                fmt::format("Operation state cannot be set to ${} from ${}", EnumName(status), EnumName(_status)));
        _status = status;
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
        for (const Handler& handler : std::exchange(_completed, {}))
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
    T _result{};
    bool _isComplete = false;
    std::vector<Handler> _completed;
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
        operation->SetStatus(status);
        operation->SetErrorMessage(std::move(message));
        operation->SetResult(std::move(value));
        operation->MarkOperationAsComplete();
        return operation;
    }
};
