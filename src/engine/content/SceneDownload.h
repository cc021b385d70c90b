#pragma once

#include "engine/core/Described.h"

#include <string>

/// A level that isn't part of the installed game, on its way. Once it has succeeded its scene can be loaded like any
/// other, for as long as this lives. Letting go of it earlier cancels it.
class SceneDownload
{
public:
    enum class Status
    {
        None,
        Succeeded,
        Failed
    };
    DESCRIBE_NESTED_ENUM(Status, None, Succeeded, Failed)

    virtual ~SceneDownload() = default;

    Status CurrentStatus() const { return _status; }
    bool IsDone() const { return _status != Status::None; }
    const std::string& Failure() const { return _failure; }
    /// From 0 to 1.
    virtual float PercentComplete() const { return 0; }
    /// The scene has shown that it can be opened.
    virtual void NoteOpened() {}

    void Fail(std::string failure)
    {
        _status = Status::Failed;
        _failure = std::move(failure);
    }

protected:
    Status _status = Status::None;

private:
    std::string _failure;
};
