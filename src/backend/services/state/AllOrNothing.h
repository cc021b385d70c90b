#pragma once

#include <memory>

class DataBase;

/// While one lives, the changes of the game state reach the disk together: a killed game finds all of them or none.
/// It undoes nothing; what was changed before a failure is kept.
class AllOrNothing
{
public:
    AllOrNothing();
    ~AllOrNothing();
    AllOrNothing(const AllOrNothing&) = delete;

private:
    bool Run(const char* sql) const;

    const std::shared_ptr<DataBase> _db;
    const bool _hasBegun;
};
