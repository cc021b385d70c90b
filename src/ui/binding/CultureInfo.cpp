/*
 * Changes case with GLib's UTF-8 functions, after exchanging the letters i by hand for languages
 * that keep the dot.
 */
#include "ui/binding/CultureInfo.h"

#include <boost/algorithm/string/replace.hpp>
#include <glib.h>
#include <memory>

namespace
{
/// Turkish and Azeri have two letters i, one with a dot and one without, in either case.
bool KeepsTheDot(const std::string& culture)
{
    // "tr-TR" gives "tr"; a name without a hyphen is taken whole.
    const std::string language = culture.substr(0, culture.find('-'));
    return language == "tr" || language == "az";
}

std::string ChangeCase(const std::string& text, char* (*change)(const char*, gssize))
{
    // GLib returns a new buffer, which has to go back through g_free.
    const std::unique_ptr<char, void (*)(void*)> changed(change(text.data(), gssize(text.size())), g_free);
    return changed.get();
}
}

std::string CultureInfo::ToUpper(std::string text) const
{
    if (KeepsTheDot(Name))
        boost::replace_all(text, "i", "İ");
    return ChangeCase(text, g_utf8_strup);
}

std::string CultureInfo::ToLower(std::string text) const
{
    if (KeepsTheDot(Name))
    {
        boost::replace_all(text, "I", "ı");
        boost::replace_all(text, "İ", "i");
    }
    return ChangeCase(text, g_utf8_strdown);
}
