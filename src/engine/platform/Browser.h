#pragma once

#include <functional>
#include <string>

class Browser
{
public:
    /// Shows a page of the web in the player's own browser. Other addresses than https ones are refused.
    static void Open(const std::string& address);
    /// Begins a mail in the player's own mail program.
    static void WriteMail(const std::string& to, const std::string& subject, const std::string& body = {});

    /// Gets the links in place of the desktop, for tests.
    static inline std::function<void(const std::string&)> opener;
};
