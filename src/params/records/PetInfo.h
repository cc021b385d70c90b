/*
 * Declares read access to a pet's record. Loop over the food with FoodValuesLength as the limit
 * for the index of FoodValues.
 */
#pragma once

#include "params/ParameterRecord.h"

namespace PryxParameters
{
namespace Tables
{
struct PetInfo;
}

/// A pet and what it eats.
class PetInfo : public ParameterRecord<Tables::PetInfo>
{
public:
    using ParameterRecord::ParameterRecord;

    std::string Identifier() const;
    int InitialCharges() const;
    bool HasChargeAction() const;
    std::string FoodValues(int index) const;
    int FoodValuesLength() const;
};
}
