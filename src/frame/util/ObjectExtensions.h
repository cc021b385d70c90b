/*
 * Logs a message with the object's instance number, which tells like objects apart.
 */
#pragma once

#include "engine/core/Log.h"
#include "engine/core/Ref.h"

class ObjectExtensions
{
public:
    static void LogWithID(const Referable& object, const std::string& message)
    {
        Log::Info("{} - ({})", message, object.InstanceNumber());
    }
};
