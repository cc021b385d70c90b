/*
 * Keeps values in a map with the time of their last use, and hands out copies. GetValue serves a
 * kept value or makes, stores and stamps a new one, and then sweeps out old items if the last
 * sweep is a full clear period ago. UseCache wraps work that depends on such a value and drops the
 * value before a second try. The map and the sweep time are touched only under the lock, while the
 * two spans are atomics that can change without it.
 */
#pragma once

#include "backend/sdk/runtime/MorvoConfigs.h"
#include "backend/sdk/util/Failure.h"

#include <atomic>
#include <fmt/format.h>
#include <functional>
#include <map>
#include <mutex>
#include <vector>

namespace Morvo
{
/// Values that are costly to make, kept for as long as they are in use. Any thread may use it.
template<class Key, class Item, class Less = std::less<Key>>
class Cache
{
public:
    using Creator = std::function<Item(const Key&)>;

    /// `creator` runs under the cache's lock and may use the cache. `isStaleItem` tells whether the value was kept.
    Item GetValue(const Key& key, const Creator& creator, bool* isStaleItem = nullptr)
    {
        if (isStaleItem)
            *isStaleItem = false;
        // With caching off, the value is made without the lock and not stored; items kept earlier
        // stay where they are.
        if (!MorvoConfigs::Snapshot()->useSdkCache)
            return Create(key, creator);

        std::scoped_lock guard(_lock);
        // An old item counts as missing even if no sweep has removed it yet.
        if (const auto kept = _contents.find(key); kept != _contents.end() && !IsOld(kept->second))
        {
            if (isStaleItem)
                *isStaleItem = true;
            // Each use starts the lifespan anew, so with the default of 6 hours a value used every
            // 5 hours stays.
            kept->second.lastUseTime = CorrectedUtcNow();
            return kept->second.value;
        }
        // The creator may change the map, even under this key, so no iterator is held across the
        // call. If it throws, nothing is stored.
        Item value = Create(key, creator);
        _contents.insert_or_assign(key, CacheItem{value, CorrectedUtcNow()});
        RemoveOldItems();
        return value;
    }

    /// Runs an operation that relies on the key's value. When it fails, the value may be to blame: it is forgotten and
    /// the operation runs once more, unless `shouldRetryForException` says no.
    template<class Operation>
    auto UseCache(const Key& key, Operation operation, const std::function<void()>& onError = {},
                  const std::function<bool(const std::exception&)>& shouldRetryForException = {})
    {
        try
        {
            // The operation gets no value from here. It has to fetch it with GetValue itself, or
            // the second run wouldn't see a new one. The lock isn't held meanwhile.
            return operation();
        }
        catch (const std::exception& failure)
        {
            if (shouldRetryForException && !shouldRetryForException(failure))
                throw;
        }
        Clear(key);
        if (onError)
            onError();
        // A second failure goes to the caller.
        return operation();
    }

    void Clear(const Key& key)
    {
        std::scoped_lock guard(_lock);
        _contents.erase(key);
    }

    void Clear()
    {
        std::scoped_lock guard(_lock);
        _contents.clear();
        _lastCacheClean = CorrectedUtcNow();
    }

    // A copy of the moment, which may include old items that await a sweep.
    std::vector<Key> Keys() const
    {
        std::scoped_lock guard(_lock);
        std::vector<Key> keys;
        for (const auto& entry : _contents)
            keys.push_back(entry.first);
        return keys;
    }

    std::size_t ItemCount() const
    {
        std::scoped_lock guard(_lock);
        return _contents.size();
    }

    /// Counts from an item's last use.
    Duration MaximumItemLifespan() const { return _maximumItemLifespan; }
    void SetMaximumItemLifespan(Duration value) { SetSpan(_maximumItemLifespan, value); }
    Duration CacheClearPeriod() const { return _cacheClearPeriod; }
    void SetCacheClearPeriod(Duration value) { SetSpan(_cacheClearPeriod, value); }

private:
    struct CacheItem
    {
        Item value;
        Instant lastUseTime;
    };

    static Item Create(const Key& key, const Creator& creator)
    {
        if (creator)
            return creator(key);
        std::string name = "?";
        if constexpr (fmt::is_formattable<Key>::value)
            name = fmt::to_string(key);
        throw InvalidOperationException("Unable to calculate value for key " + name);
    }

    bool IsOld(const CacheItem& item) const { return CorrectedUtcNow() - item.lastUseTime > MaximumItemLifespan(); }

    void RemoveOldItems()
    {
        // Sweeping walks the whole map, so it happens at most once per period, and only when a
        // value is stored.
        if (CorrectedUtcNow() - _lastCacheClean < CacheClearPeriod())
            return;
        std::erase_if(_contents, [&](const auto& entry) { return IsOld(entry.second); });
        _lastCacheClean = CorrectedUtcNow();
    }

    static void SetSpan(std::atomic<Duration>& span, Duration value)
    {
        if (value < value.zero())
            throw ArgumentOutOfRangeException("value");
        span = value;
    }

    // Recursive because a creator runs under it and may call the cache again from the same thread.
    mutable std::recursive_mutex _lock;
    std::map<Key, CacheItem, Less> _contents;
    std::atomic<Duration> _maximumItemLifespan{std::chrono::hours(6)};
    std::atomic<Duration> _cacheClearPeriod{std::chrono::hours(1)};
    // So early that the first value stored sets off a sweep, which starts the period.
    Instant _lastCacheClean = earliestInstant;
};
}
