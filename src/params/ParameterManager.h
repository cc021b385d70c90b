#pragma once

#include "params/IParameterManager.h"

/// The side of the tables that only the loader sees.
class ParameterManager : public IParameterManager
{
public:
    template<class T>
    void LoadParameter(const T& parameter, const std::string& identifier)
    {
        Table<T>& table = Make<T>();
        table.ordered.push_back(parameter);
        table.byIdentifier.insert_or_assign(identifier, parameter);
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

private:
    template<class T>
    Table<T>& Make()
    {
        auto& table = _tables[typeid(T)];
        if (!table)
            table = std::make_unique<Table<T>>();
        return static_cast<Table<T>&>(*table);
    }
};
