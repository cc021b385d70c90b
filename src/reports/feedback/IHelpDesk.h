#pragma once

#include <cstdint>
#include <map>
#include <string>
#include <vector>

/// Whoever answers the players' questions.
class IHelpDesk
{
public:
    using HiddenFields = std::map<std::int64_t, std::string>; // by the help desk's own numbers

    virtual ~IHelpDesk() = default;

    virtual void SetAnonymousIdentity(const std::string& email, const std::string& userName) = 0;
    /// They go with each ticket.
    virtual void SetHiddenFields(const HiddenFields& fields) = 0;

    virtual void OpenHelpCenter() = 0;
    virtual bool TakesTickets() const = 0;
    virtual void OpenSupport(const std::vector<std::string>& tags) = 0;
};
