/*
 * Reads a pet's record from its table on each call, with strings through Text and the food list
 * through Entry and Length.
 */
#include "params/records/PetInfo.h"

#include "params/ParameterFields.h"

namespace PryxParameters
{
std::string PetInfo::Identifier() const
{
    return Text(_table->identifier());
}
int PetInfo::InitialCharges() const
{
    return _table->initial_charges();
}
bool PetInfo::HasChargeAction() const
{
    return _table->has_charge_action();
}
// Entries are strings, handed out without being parsed here.
std::string PetInfo::FoodValues(int index) const
{
    return Entry(_table->food_values(), index);
}
int PetInfo::FoodValuesLength() const
{
    return Length(_table->food_values());
}
}
