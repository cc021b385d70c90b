#pragma once

/// A truth value as the developers' menus write it.
inline const char* TrueOrFalse(bool value)
{
    return value ? "True" : "False";
}
