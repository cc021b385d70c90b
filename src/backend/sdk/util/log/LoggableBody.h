#pragma once

#include <string>
#include <string_view>

namespace Morvo
{
/// A message's body as a log may show it: the values of tokens, keys, passwords and login ids are blanked, in JSON
/// (also JSON within a JSON text), XML and forms. Of a huge body only the beginning is shown.
std::string LoggableBody(std::string_view body);
}
