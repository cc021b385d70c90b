/*
 * Takes the first battery that Linux lists and turns its percentage into a share: 87 gives 0.87.
 */
#include "engine/platform/Battery.h"

#include <fstream>

float Battery::Level()
{
    if (source)
        return source();
    for (const char* file : {"/sys/class/power_supply/BAT0/capacity", "/sys/class/power_supply/BAT1/capacity"})
        if (float percent = 0; std::ifstream(file) >> percent)
            return percent / 100;
    return -1;
}
