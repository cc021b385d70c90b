#pragma once

#include <memory>
#include <string>

/// One record of the designers' tables: a place in the loaded file, which it keeps alive. Cheap to copy; every read
/// goes to the file. What a record lacks reads as 0, false or an empty text, and so does an entry past a list's end.
template<class Table>
class ParameterRecord
{
public:
    ParameterRecord(const Table* table, std::shared_ptr<const std::string> file) : _table(table), _file(std::move(file))
    {
    }

protected:
    const Table* _table;

private:
    std::shared_ptr<const std::string> _file;
};
