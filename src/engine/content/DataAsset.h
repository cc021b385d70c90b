#pragma once

#include "engine/core/Ref.h"

#include <string>

/// Authored data that many objects share: a file under content/ that names its class and fields,
/// { "PurchasablePack": { "gold": 100 } }. It is loaded once and lives until the game ends.
class DataAsset : public Referable
{
public:
    /// The file's name without folder and ending; often a key in saves.
    const std::string& Name() const { return _name; }
    void SetName(std::string name) { _name = std::move(name); }

    DESCRIBE(DataAsset, (), (Name))

protected:
    /// Its fields have been read. It may throw a FieldMistake.
    virtual void OnLoaded() {}

private:
    friend class Content;

    std::string _name;
};
