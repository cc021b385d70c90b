#pragma once

#include <string>
#include <typeinfo>

namespace Morvo
{
/// "Morvo::RetryHandler"
std::string FullTypeName(const std::type_info& type);

/// "RetryHandler" for "Morvo::RetryHandler".
std::string WithoutNamespace(const std::string& fullName);

inline std::string TypeName(const std::type_info& type)
{
    return WithoutNamespace(FullTypeName(type));
}
}
