#pragma once

#include <exception>
#include <functional>
#include <vector>

namespace Morvo
{
/// What the first source gives that neither fails nor gives none. `onFailure` hears of each failure while that is
/// being handled, so that it can end the search with `throw;`.
template<class Result>
Result FirstThatWorks(const std::vector<std::function<Result()>>& sources,
                      const std::function<void(const std::exception&)>& onFailure = {})
{
    for (const auto& source : sources)
        try
        {
            if (Result result = source())
                return result;
        }
        catch (const std::exception& failure)
        {
            if (onFailure)
                onFailure(failure);
        }
    return {};
}
}
