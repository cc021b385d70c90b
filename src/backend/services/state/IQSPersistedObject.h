#pragma once

#include <string>

/// An object of a scene whose state is a part of some model, found there by its ID.
class IQSPersistedObject
{
public:
    virtual ~IQSPersistedObject() = default;
    virtual std::string ID() const = 0;
};
