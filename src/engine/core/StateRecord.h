#pragma once

#include "engine/core/Described.h"

#include <memory>
#include <nlohmann/json.hpp>

/// The base of every record in the local save. A record is saved with its type's name and comes back as that type.
class StateRecord : public Described
{
public:
    DESCRIBE(StateRecord, (), ())
};

/// A record of a type that this version doesn't know. It is kept as it was found.
class UnknownRecord final : public StateRecord
{
public:
    explicit UnknownRecord(nlohmann::ordered_json json) : content(std::move(json)) {}

    nlohmann::ordered_json content;
};
