#include "backend/sdk/util/text/TypeName.h"

#include <boost/core/demangle.hpp>

namespace Morvo
{
std::string FullTypeName(const std::type_info& type)
{
    return boost::core::demangle(type.name());
}

std::string WithoutNamespace(const std::string& fullName)
{
    return fullName.substr(fullName.rfind(':', fullName.find('<')) + 1);
}
}
