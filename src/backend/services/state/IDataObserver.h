#pragma once

#include "engine/core/JsonReader.h"

class JsonData;

/// Hears of each change of a model that it observes, on the main thread.
class IDataObserver
{
public:
    virtual ~IDataObserver() = default;
    /// `key` is the one that it observes with. `data` is none when the model was removed.
    virtual void DidUpdateModel(const std::string& modelName, const Json& key, const JsonData& data) = 0;
};
