#pragma once

#include <map>
#include <memory>
#include <optional>
#include <ranges>
#include <stdexcept>
#include <string>
#include <typeindex>
#include <vector>

/// The designers' tables, by record type. Filled once at start-up and never changed after.
///
///     for (const RecipeInfo& recipe : AppInterface::ParameterManager->GetParameters<RecipeInfo>())
class IParameterManager
{
public:
    virtual ~IParameterManager() = default;

    /// The records of a table as they are when somebody looks: who asks before the load sees them afterwards.
    template<class T>
    class Records : public std::ranges::view_interface<Records<T>>
    {
    public:
        explicit Records(const IParameterManager& tables) : _tables(&tables) {}

        auto begin() const { return All().begin(); }
        auto end() const { return All().end(); }

    private:
        const std::vector<T>& All() const
        {
            static const std::vector<T> none;
            const Table<T>* table = _tables->Find<T>();
            return table ? table->ordered : none;
        }

        const IParameterManager* _tables;
    };

    /// All records of a table in file order, also those with the same identifier.
    template<class T>
    Records<T> GetParameters() const
    {
        return Records<T>(*this);
    }

    /// Of two records with one identifier, the later one.
    template<class T>
    std::optional<T> GetParameter(const std::string& identifier) const
    {
        const Table<T>* table = Find<T>();
        if (!table)
            return {};
        const auto found = table->byIdentifier.find(identifier);
        return found == table->byIdentifier.end() ? std::nullopt : std::optional<T>(found->second);
    }

    /// The one record of a settings table.
    template<class T>
    std::optional<T> GetKeyValueParameter() const
    {
        const Table<T>* table = Find<T>();
        return table ? table->settings : std::nullopt;
    }

    /// The same for callers that can't do without it; a failure names the table.
    template<class T>
    T Settings() const
    {
        if (auto settings = GetKeyValueParameter<T>())
            return *settings;
        throw std::logic_error(std::string("The parameter file lacks the settings ") + typeid(T).name());
    }

protected:
    struct AnyTable
    {
        virtual ~AnyTable() = default;
    };
    template<class T>
    struct Table : AnyTable
    {
        std::vector<T> ordered;
        std::map<std::string, T, std::less<>> byIdentifier;
        std::optional<T> settings;
    };

    template<class T>
    Table<T>* Find() const
    {
        const auto found = _tables.find(typeid(T));
        return found == _tables.end() ? nullptr : static_cast<Table<T>*>(found->second.get());
    }

    template<class T>
    Table<T>& Make()
    {
        auto& table = _tables[typeid(T)];
        if (!table)
            table = std::make_unique<Table<T>>();
        return static_cast<Table<T>&>(*table);
    }

private:
    std::map<std::type_index, std::unique_ptr<AnyTable>> _tables;
};
