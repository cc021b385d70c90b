/*
 * Holds a limited number of entries in a list ordered by use, with a map from each key to its
 * place in that list. A lookup moves the entry to the front, and adding to a full cache drops the
 * one at the back. List and map hold the same keys, so both change together under the lock.
 */
#pragma once

#include "backend/sdk/util/Failure.h"

#include <list>
#include <map>
#include <mutex>
#include <optional>

namespace Morvo
{
/// Keeps the values that were used last. Any thread may use it.
template<class Key, class Item>
class LruCache
{
public:
    explicit LruCache(int maxEntries) : maxEntries(maxEntries)
    {
        if (maxEntries <= 0)
            throw ArgumentException("maxEntries must be greater than zero.", "maxEntries");
    }

    std::optional<Item> TryGetValue(const Key& key)
    {
        std::scoped_lock guard(_lock);
        const auto found = _places.find(key);
        if (found == _places.end())
            return {};
        // Relinks the node without copying it, so the iterator in the map stays valid.
        _lruList.splice(_lruList.begin(), _lruList, found->second);
        return found->second->second;
    }

    void AddOrUpdate(const Key& key, Item value)
    {
        std::scoped_lock guard(_lock);
        // Goes first so that an update in a full cache pushes nobody out: with A and B in a cache
        // of two, setting B again leaves A.
        Remove(key);
        if (int(_lruList.size()) == maxEntries)
            Remove(_lruList.back().first);
        _lruList.emplace_front(key, std::move(value));
        _places.emplace(key, _lruList.begin());
    }

    /// `factory` runs outside the lock: two threads that miss the same key both run it, and the later value stays.
    template<class Factory>
    Item GetOrAdd(const Key& key, Factory factory)
    {
        if (auto kept = TryGetValue(key))
            return *std::move(kept);
        Item value = factory(key);
        AddOrUpdate(key, value);
        return value;
    }

    void Evict(const Key& key)
    {
        std::scoped_lock guard(_lock);
        Remove(key);
    }

    void Clear()
    {
        std::scoped_lock guard(_lock);
        _places.clear();
        _lruList.clear();
    }

    std::size_t Count() const
    {
        std::scoped_lock guard(_lock);
        return _lruList.size();
    }

    const int maxEntries;

private:
    using LruList = std::list<std::pair<Key, Item>>;

    // The caller holds the lock, which isn't recursive. The map entry goes first, as `key` may
    // refer into the very list node that is erased next.
    void Remove(const Key& key)
    {
        if (const auto place = _places.extract(key))
            _lruList.erase(place.mapped());
    }

    mutable std::mutex _lock;
    LruList _lruList; // the latest first
    std::map<Key, typename LruList::iterator> _places;
};
}
