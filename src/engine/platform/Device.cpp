/*
 * Reads the product name from Linux once and remembers it.
 */
#include "engine/platform/Device.h"

#include "engine/core/Files.h"

const std::string& Device::Model()
{
    static const std::string model = []
    {
        std::string name = Files::Read("/sys/devices/virtual/dmi/id/product_name").value_or("");
        // For a blank name nothing is found, and npos + 1 is 0, so all is erased.
        name.erase(name.find_last_not_of(" \n") + 1);
        return name.empty() ? "unknown" : name;
    }();
    return model;
}
