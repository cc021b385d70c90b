#pragma once

/// The names of the currencies in tables and in the game state.
class Common
{
public:
    static constexpr const char* goldCurrency = "gold";
    static constexpr const char* gemCurrency = "gems";
    static constexpr const char* dustCurrency = "dust";
    static constexpr const char* energyCurrency = "energy";
    static constexpr const char* expCurrency = "exp";
};
