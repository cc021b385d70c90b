#pragma once

#include "engine/core/StateRecord.h"

class SerializedDataUtil
{
public:
    /// An independent copy of a record and of everything in it, made as the save would write and read it.
    template<class T>
    static std::shared_ptr<T> DeepClone(const std::shared_ptr<T>& record)
    {
        return std::static_pointer_cast<T>(Clone(record));
    }

private:
    static std::shared_ptr<StateRecord> Clone(const std::shared_ptr<const StateRecord>& record);
};
