/*
 * Finds the two keys around a time and joins them with a cubic whose slopes come from the
 * neighbouring keys. Reading insists on rising times, which the search and the division by a
 * span's length rely on.
 */
#include "engine/view/Curve.h"

#include "engine/core/JsonValues.h"

namespace
{
float Slope(const Curve::Key& from, const Curve::Key& to)
{
    return (to.value - from.value) / std::max(to.time - from.time, 1e-6f);
}
}

float Curve::At(double time) const
{
    if (_keys.empty())
        return 1;
    const float first = _keys.front().time, last = _keys.back().time;
    // Takes off whole rounds: keys from 0 to 2 turn time 5 into 1. A single key has no length to
    // divide by and is left out.
    if (_repeats && last > first)
        time = double(first) + time - double(first) -
               std::floor((time - double(first)) / double(last - first)) * double(last - first);
    if (time <= double(first))
        return _keys.front().value;
    if (time >= double(last))
        return _keys.back().value;

    // The time now lies strictly between first and last key, so the search stops within the list.
    std::size_t next = 1;
    while (double(_keys[next].time) < time)
        ++next;
    const Key &from = _keys[next - 1], &to = _keys[next];
    const float length = to.time - from.time, part = float(time - double(from.time)) / length;
    // Slopes are per unit of time, while the cubic runs over part from 0 to 1.
    const float start = SlopeAt(next - 1) * length, end = SlopeAt(next) * length;
    const float square = part * part, cube = square * part;
    // With flat ends, halfway from 1 to 1.08 is 1.04.
    return from.value * (2 * cube - 3 * square + 1) + start * (cube - 2 * square + part) +
           to.value * (3 * square - 2 * cube) + end * (cube - square);
}

/// Flat at the ends and at each peak, so that a curve never goes beyond its keys.
float Curve::SlopeAt(std::size_t key) const
{
    if (key == 0 || key + 1 == _keys.size())
        return 0;
    const float before = Slope(_keys[key - 1], _keys[key]), after = Slope(_keys[key], _keys[key + 1]);
    // The harmonic mean leans to the gentler side: 1 and 3 give 1.5. The test for opposite or zero
    // slopes also prevents a division by zero.
    return before * after <= 0 ? 0 : 2 * before * after / (before + after);
}

void Curve::Read(const Json& json, JsonReader& reader)
{
    _repeats = json.is_object() && json.value("repeats", false);
    const Json& keys = json.is_object() && json.contains("keys") ? json["keys"] : json;
    if (!keys.is_array())
        reader.Fail("a curve is a list of keys: [[0, 1], [0.5, 1.08], [1, 1]]");
    _keys.clear();
    for (const Json& key : keys)
    {
        glm::vec2 point{0};
        ReadJson(key, point, reader);
        if (!_keys.empty() && point.x <= _keys.back().time)
            reader.Fail("the keys of a curve follow each other in time");
        _keys.push_back({point.x, point.y});
    }
}

void Curve::Write(Json& json) const
{
    Json keys = Json::array();
    for (const Key& key : _keys)
        keys.push_back({key.time, key.value});
    json = _repeats ? Json{{"repeats", true}, {"keys", keys}} : keys;
}
