/*
 * Keeps the entries in a linked list, which holds their order, and finds them through a hash table
 * from each key to its list iterator. Lookups go through the table and iteration through the list,
 * so adding and erasing must change both. This works because a list iterator stays valid while
 * other entries come and go. A copy can't share those iterators, so copying enters the entries
 * afresh.
 */
#pragma once

#include <list>
#include <unordered_map>
#include <utility>

/// A map that keeps its entries in the order in which they were added. Entries stay where they are in memory.
template<class Key, class T>
class OrderedMap
{
public:
    using value_type = std::pair<const Key, T>;
    using iterator = typename std::list<value_type>::iterator;
    using const_iterator = typename std::list<value_type>::const_iterator;

    OrderedMap() = default;
    // A key given twice keeps its first place and takes the last value: {a, 1}, {b, 2}, {a, 3}
    // becomes a = 3, then b = 2.
    OrderedMap(std::initializer_list<value_type> entries)
    {
        for (const auto& [key, value] : entries)
            (*this)[key] = value;
    }
    OrderedMap(const OrderedMap& other) { *this = other; }
    OrderedMap(OrderedMap&&) = default;
    OrderedMap& operator=(OrderedMap&&) = default;
    OrderedMap& operator=(const OrderedMap& other)
    {
        // Without this, clear() would empty the source before it is copied.
        if (this == &other)
            return *this;
        clear();
        for (const auto& [key, value] : other)
            (*this)[key] = value;
        return *this;
    }

    iterator begin() { return _entries.begin(); }
    iterator end() { return _entries.end(); }
    const_iterator begin() const { return _entries.begin(); }
    const_iterator end() const { return _entries.end(); }

    std::size_t size() const { return _entries.size(); }
    bool empty() const { return _entries.empty(); }
    void clear()
    {
        _places.clear();
        _entries.clear();
    }

    iterator find(const Key& key)
    {
        const auto place = _places.find(key);
        return place == _places.end() ? end() : place->second;
    }
    const_iterator find(const Key& key) const { return const_cast<OrderedMap*>(this)->find(key); }
    bool contains(const Key& key) const { return _places.contains(key); }

    /// The value of a key, or none.
    T* Get(const Key& key)
    {
        const auto found = find(key);
        return found == end() ? nullptr : &found->second;
    }
    const T* Get(const Key& key) const { return const_cast<OrderedMap*>(this)->Get(key); }

    // A missing key is added at the end with a default T, so even reading through this can change
    // the map. Get doesn't add.
    T& operator[](const Key& key)
    {
        if (const auto found = find(key); found != end())
            return found->second;
        _entries.emplace_back(key, T());
        return (_places[key] = std::prev(_entries.end()))->second;
    }

    bool erase(const Key& key)
    {
        const auto place = _places.find(key);
        if (place == _places.end())
            return false;
        // Goes first, while the table still holds the iterator. The key isn't used after the
        // lookup, so it may refer to the entry's own key.
        _entries.erase(place->second);
        _places.erase(place);
        return true;
    }

    // Order counts: the same entries added in another order are unequal.
    bool operator==(const OrderedMap& other) const { return _entries == other._entries; }

private:
    std::list<value_type> _entries;
    std::unordered_map<Key, iterator> _places;
};
