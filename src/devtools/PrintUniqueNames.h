#pragma once

#include "engine/scene/Component.h"

/// Logs the names by which hints and tutorials can find objects just now.
class PrintUniqueNames : public Component
{
public:
    static void PrintAll();
    void Print() { PrintAll(); }

    DESCRIBE(PrintUniqueNames, (Component), (Print))
};
