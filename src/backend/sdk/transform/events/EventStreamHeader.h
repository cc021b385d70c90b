#pragma once

#include "backend/sdk/util/Failure.h"
#include "backend/sdk/util/Time.h"

#include <boost/uuid/uuid.hpp>
#include <cstdint>
#include <string>
#include <string_view>
#include <variant>
#include <vector>

namespace Morvo
{
enum class EventStreamHeaderType : std::uint8_t
{
    BoolTrue,
    BoolFalse,
    Byte,
    Int16,
    Int32,
    Int64,
    ByteBuf,
    String,
    Timestamp,
    UUID
};

/// A named value in front of a message's payload.
struct EventStreamHeader
{
    using ByteBuf = std::vector<std::uint8_t>;
    /// In the order of the wire's types, of which a truth value has two.
    using Value = std::variant<bool, std::uint8_t, std::int16_t, std::int32_t, std::int64_t, ByteBuf, std::string,
                               Instant, boost::uuids::uuid>;

    std::string name;
    Value headerValue;

    EventStreamHeaderType HeaderType() const;

    bool AsBool() const { return HeaderType() == EventStreamHeaderType::BoolTrue; }

    template<class T>
    const T& As() const
    {
        if (const T* value = std::get_if<T>(&headerValue))
            return *value;
        throw InvalidCastException("The header " + name + " has a value of another type.");
    }

    std::size_t GetWireSize() const;

    /// Appends. Throws for a name or value that is too long for its length field.
    void WriteToBuffer(std::string& buffer) const;

    /// Takes one header from the front of `buffer`.
    static EventStreamHeader FromBuffer(std::string_view& buffer);

    bool operator==(const EventStreamHeader&) const = default;
};
}
