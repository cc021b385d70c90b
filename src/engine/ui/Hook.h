#pragma once

#include "engine/core/Event.h"
#include "engine/core/JsonReader.h"
#include "engine/core/Value.h"

#include <vector>

class Component;

/// An event whose listeners may also be authored, as calls by name: "onClick": ["@/ CloseMenu", "@./Star SetActive
/// true"]. The first word finds an object, a component or an asset; the second is an operation of it; a third is its
/// argument.
class Hook
{
public:
    void Raise(const Value& argument = {}) const;

    /// For listeners in code.
    mutable Event<> Raised;

    Hook() = default;
    Hook(const Hook& other) : _calls(other._calls) {}
    Hook& operator=(const Hook& other)
    {
        _calls = other._calls;
        return *this;
    }

    void Read(const Json& json, JsonReader& reader);
    void Write(Json& json) const;
    template<class Follow>
    void FollowReferences(const Follow& follow)
    {
        for (Call& call : _calls)
            call.target = follow(call.target.Get());
    }

private:
    struct Call
    {
        Ref<Referable> target;
        std::string operation;
        Value argument;
        bool hasArgument = false;
    };
    std::vector<Call> _calls;
};
