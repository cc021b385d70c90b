#pragma once

#include "params/IParameterManager.h"

/// The side of the tables that only the loader sees.
class IMutableParameterManager : public IParameterManager
{
public:
    template<class T>
    void LoadParameter(const T& parameter, const std::optional<std::string>& identifier)
    {
        Table<T>& table = Make<T>();
        table.ordered.push_back(parameter);
        if (!identifier)
            throw std::invalid_argument("A record of the parameter file has no identifier");
        table.byIdentifier.insert_or_assign(*identifier, parameter);
    }

    /// Forgets a table's records; its settings stay.
    template<class T>
    void RemoveParameters()
    {
        if (Table<T>* table = Find<T>())
        {
            table->ordered.clear();
            table->byIdentifier.clear();
        }
    }

    template<class T>
    void SetKeyValueParameter(const T& parameter)
    {
        Make<T>().settings.emplace(parameter);
    }
};

/// The store that the start makes.
class ParameterManager final : public IMutableParameterManager
{
};
