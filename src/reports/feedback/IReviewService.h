#pragma once

#include "engine/core/Task.h"

#include <string>

/// Where players rate the game. It doesn't tell whether they did.
class IReviewService
{
public:
    struct Result
    {
        std::string error; // the name of its code; empty when all went well
        std::string reviewInfo;
    };

    virtual ~IReviewService() = default;

    virtual Task<Result> RequestReviewFlow() = 0;
    /// Ends when the player is back in the game.
    virtual Task<Result> LaunchReviewFlow(const std::string& reviewInfo) = 0;
};
