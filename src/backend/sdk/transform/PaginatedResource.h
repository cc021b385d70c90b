#pragma once

#include "backend/sdk/util/Failure.h"

#include <functional>
#include <iterator>
#include <optional>
#include <string>
#include <vector>

namespace Morvo
{
/// One page of a list.
template<class U>
struct Marker
{
    std::vector<U> data;
    /// Empty on the last page.
    std::string nextToken = {};
};

/// Walks through a list that comes in pages, and fetches each page when it is reached.
template<class U>
class PaginationEnumerator
{
public:
    /// The token is none for the first page.
    using Fetcher = std::function<Marker<U>(const std::optional<std::string>& token)>;

    explicit PaginationEnumerator(Fetcher fetcher) : _fetcher(std::move(fetcher)) {}

    /// False at the end, and from then on. After a failed fetch the next call asks for the same page again.
    bool MoveNext()
    {
        if (HasCurrent())
            ++_position;
        while (!HasCurrent())
        {
            if (_started && _currentSpot.nextToken.empty())
                return false;
            _currentSpot = _fetcher(_started ? std::optional(_currentSpot.nextToken) : std::nullopt);
            _position = 0;
            _started = true;
        }
        return true;
    }

    const U& Current() const
    {
        if (!HasCurrent())
            throw InvalidOperationException("The enumerator stands on no element.");
        return _currentSpot.data[_position];
    }

    void Reset() { *this = PaginationEnumerator(std::move(_fetcher)); }

    const U& operator*() const { return Current(); }
    void operator++() { MoveNext(); }
    bool operator==(std::default_sentinel_t) const { return !HasCurrent(); }

private:
    bool HasCurrent() const { return _position < _currentSpot.data.size(); }

    Fetcher _fetcher;
    Marker<U> _currentSpot;
    std::size_t _position = 0;
    bool _started = false;
};

/// A paged list as one sequence: `for (const Dish& dish : PaginatedResource<Dish>(fetchPage))`.
template<class U>
class PaginatedResource
{
public:
    explicit PaginatedResource(typename PaginationEnumerator<U>::Fetcher fetcher) : _fetcher(std::move(fetcher)) {}

    PaginationEnumerator<U> GetEnumerator() const { return PaginationEnumerator<U>(_fetcher); }

    PaginationEnumerator<U> begin() const
    {
        auto enumerator = GetEnumerator();
        enumerator.MoveNext();
        return enumerator;
    }
    std::default_sentinel_t end() const { return {}; }

private:
    typename PaginationEnumerator<U>::Fetcher _fetcher;
};
}
