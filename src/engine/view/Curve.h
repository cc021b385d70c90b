#pragma once

#include "engine/core/JsonReader.h"

#include <vector>

/// A value over time through authored keys, [[0, 1], [0.5, 1.08], [1, 1]], smooth in between.
class Curve
{
public:
    struct Key
    {
        float time, value;
    };

    Curve() = default;
    Curve(std::initializer_list<Key> keys, bool repeats = false) : _keys(keys), _repeats(repeats) {}

    /// Outside its keys it keeps the end values, or starts again when it repeats. Without keys it is 1.
    float At(double time) const;

    void Read(const Json& json, JsonReader& reader); // keys, or { "repeats": true, "keys": [...] }
    void Write(Json& json) const;

private:
    float SlopeAt(std::size_t key) const;

    std::vector<Key> _keys;
    bool _repeats = false;
};
