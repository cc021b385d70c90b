#pragma once

#include <algorithm>
#include <map>
#include <optional>
#include <string>
#include <vector>

namespace Morvo
{
/// The parameters of a request: each name has one value, which may be none, or a list of them.
class ParameterCollection
{
public:
    using Parameter = std::pair<std::string, std::optional<std::string>>;

    /// Both replace what the name had.
    void Add(const std::string& name, std::optional<std::string> value) { _values[name] = {std::move(value)}; }
    void Add(const std::string& name, const std::vector<std::string>& values)
    {
        _values[name].assign(values.begin(), values.end());
    }

    void Remove(const std::string& name) { _values.erase(name); }
    bool Contains(const std::string& name) const { return _values.contains(name); }
    bool IsEmpty() const { return _values.empty(); }

    /// The first value; none when there is none.
    std::optional<std::string> Get(const std::string& name) const
    {
        const auto found = _values.find(name);
        return found == _values.end() || found->second.empty() ? std::nullopt : found->second.front();
    }

    /// By name, byte for byte; a list keeps its order.
    std::vector<Parameter> GetSortedParametersList() const
    {
        std::vector<Parameter> parameters;
        for (const auto& [name, values] : _values)
            for (const auto& value : values)
                parameters.emplace_back(name, value);
        return parameters;
    }

private:
    std::map<std::string, std::vector<std::optional<std::string>>> _values;
};
}
