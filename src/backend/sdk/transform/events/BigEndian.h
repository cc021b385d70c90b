#pragma once

#include "backend/sdk/transform/events/EventStreamFailures.h"

#include <boost/endian/conversion.hpp>
#include <string>
#include <string_view>

namespace Morvo
{
/// The numbers of an event stream. What is taken leaves the front of `bytes`; taking more than is there throws.
namespace BigEndian
{
inline std::string_view TakeBytes(std::string_view& bytes, std::size_t count)
{
    if (count > bytes.size())
        throw EventStreamParseException("A field reaches beyond the end of its block.");
    const std::string_view taken = bytes.substr(0, count);
    bytes.remove_prefix(count);
    return taken;
}

template<class Number>
Number Take(std::string_view& bytes)
{
    const auto* first = reinterpret_cast<const unsigned char*>(TakeBytes(bytes, sizeof(Number)).data());
    return boost::endian::endian_load<Number, sizeof(Number), boost::endian::order::big>(first);
}

template<class Number>
void Append(std::string& bytes, Number number)
{
    boost::endian::native_to_big_inplace(number);
    bytes.append(reinterpret_cast<const char*>(&number), sizeof number);
}
}
}
