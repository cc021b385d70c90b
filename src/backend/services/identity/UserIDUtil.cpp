#include "backend/services/identity/UserIDUtil.h"

#include <glib.h>

namespace
{
using Text = std::u32string_view;

/// Empty for what is no UTF-8.
std::u32string TrimmedCharacters(std::string_view utf8)
{
    glong length = 0;
    // GLib allocates the result, and it must go back through g_free, which the pointer does on
    // each way out. The length counts characters, not bytes.
    const std::unique_ptr<gunichar, decltype(&g_free)> characters(
        g_utf8_to_ucs4(utf8.data(), glong(utf8.size()), nullptr, &length, nullptr), &g_free);
    if (!characters)
        return {};
    Text text(reinterpret_cast<const char32_t*>(characters.get()), std::size_t(length));
    while (!text.empty() && g_unichar_isspace(text.front()))
        text.remove_prefix(1);
    while (!text.empty() && g_unichar_isspace(text.back()))
        text.remove_suffix(1);
    // The view points into the buffer that is freed on return, so the characters are copied out.
    return std::u32string(text);
}

bool IsNonAscii(char32_t c)
{
    // The gaps leave out surrogates, the private use area and the noncharacters from 0xfdd0 to
    // 0xfdef. Nothing above 0xffef passes, so U+1F600 is refused.
    return (c >= 0xa0 && c <= 0xd7ff) || (c >= 0xf900 && c <= 0xfdcf) || (c >= 0xfdf0 && c <= 0xffef);
}
bool IsLetter(char32_t c)
{
    // The range test must come before the cast, which keeps only the low byte: U+E041 would
    // otherwise pass as 'A'.
    return (c < 0x80 && g_ascii_isalpha(char(c))) || IsNonAscii(c);
}
bool IsAlphanumeric(char32_t c)
{
    return IsLetter(c) || (c >= '0' && c <= '9');
}
bool IsOneOf(char32_t c, Text set)
{
    return set.find(c) != set.npos;
}

bool IsDotAtom(Text text)
{
    // Starting as if after a dot refuses a leading dot and an empty text by the same rule as a
    // double one. "a.b" passes; ".a", "a..b" and "a." fail.
    bool wasDot = true;
    for (const char32_t c : text)
    {
        const bool isDot = c == '.';
        if (isDot ? wasDot : !IsAlphanumeric(c) && !IsOneOf(c, U"!#$%&'*+-/=?^_{|}~`"))
            return false;
        wasDot = isDot;
    }
    return !wasDot;
}

/// Passes over blanks, which may hold one line break when more blanks follow it.
void SkipFold(Text& text)
{
    // When nothing but blanks is left the search gives npos, and the minimum turns that into the
    // whole length.
    const auto skipBlanks = [&] { text.remove_prefix(std::min(text.find_first_not_of(U" \t"), text.size())); };
    skipBlanks();
    if (text.starts_with(U"\r\n ") || text.starts_with(U"\r\n\t"))
    {
        text.remove_prefix(2);
        skipBlanks();
    }
}

bool IsQuotedString(Text text)
{
    if (text.size() < 2 || text.front() != '"' || text.back() != '"')
        return false;
    text.remove_prefix(1);
    text.remove_suffix(1);
    for (SkipFold(text); !text.empty(); SkipFold(text))
    {
        const bool isEscape = text.front() == '\\';
        // Removes one character for a backslash and none otherwise. A backslash with nothing after
        // it leaves the text empty and is refused below.
        text.remove_prefix(isEscape);
        if (text.empty())
            return false;
        const char32_t c = text.front();
        const bool isPlain = (c > 0 && c < 0x80 && !IsOneOf(c, U"\t\n\r\"\\ ")) || IsNonAscii(c);
        if (!isPlain && !(isEscape && IsOneOf(c, U"\t\r\"\\ ")))
            return false;
        text.remove_prefix(1);
    }
    return true;
}

/// At some dot the name splits into a host and a top domain, which begins and ends with a letter.
bool IsDomain(Text text)
{
    // One closing dot is allowed, so "x.org." is judged as "x.org".
    if (text.ends_with('.'))
        text.remove_suffix(1);
    if (text.empty() || !IsAlphanumeric(text.front()) || !IsLetter(text.back()))
        return false;
    bool splits = false;
    for (std::size_t i = 1; i < text.size(); ++i)
    {
        if (!IsAlphanumeric(text[i]) && !IsOneOf(text[i], U"-._~"))
            return false;
        // Reading one past the dot stays in range because the last character is known to be a
        // letter. "x.org" splits; "localhost" has no dot, and in "x.7a" the part after it starts
        // with a digit, so both fail.
        splits |= text[i] == '.' && IsAlphanumeric(text[i - 1]) && IsLetter(text[i + 1]);
    }
    return splits;
}
}

LoginType UserIDUtil::LoginTypeFromServerString(std::string_view text)
{
    for (const auto& [type, name] : loginTypeNames)
        if (name == text)
            return type;
    return LoginType::None;
}

std::optional<LoginTypeId> UserIDUtil::CredentialsLoginTypeFromLoginType(LoginType wanted)
{
    for (const auto& [type, name] : loginTypeNames)
        if (type == wanted)
            return LoginTypeId(std::string(name));
    return {};
}

bool UserIDUtil::IsValidEmail(std::string_view utf8)
{
    const std::u32string trimmed = TrimmedCharacters(utf8);
    const Text text = trimmed;
    // The last @ separates the parts, since a quoted name may hold one itself, as in "a@b"@x.org
    // with its quotes.
    const std::size_t at = text.rfind('@');
    return at != text.npos && (IsDotAtom(text.substr(0, at)) || IsQuotedString(text.substr(0, at))) &&
           IsDomain(text.substr(at + 1));
}

std::string UserIDUtil::LoginIdOfEmail(std::string_view utf8)
{
    std::string loginId;
    for (const char32_t character : TrimmedCharacters(utf8))
    {
        // GLib writes up to six bytes and no closing zero, so the returned length decides how many
        // are appended.
        char bytes[6];
        loginId.append(bytes, std::size_t(g_unichar_to_utf8(g_unichar_tolower(character), bytes)));
    }
    return loginId;
}
