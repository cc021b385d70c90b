#pragma once

#include <string>

/// Small settings of this device, by key. Game state does not belong here. Main thread only.
class Preferences
{
public:
    static int GetInt(const std::string& key, int otherwise = 0);
    static float GetFloat(const std::string& key, float otherwise = 0);
    static std::string GetText(const std::string& key, const std::string& otherwise = {});

    static void Set(const std::string& key, int value);
    static void Set(const std::string& key, float value);
    static void Set(const std::string& key, const std::string& value);

    static bool Has(const std::string& key);
    static void Remove(const std::string& key);
    static void Clear();

    /// Writes what has changed, on a worker. The engine calls it at each frame's end.
    static void SaveSoon();
    /// The same; done when it returns.
    static void Save();
};
