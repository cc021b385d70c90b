/*
 * Short ways for tests to ask the managers afresh; to compare, keep the value from before the
 * action.
 */
#pragma once

#include "frame/AppInterface.h"
#include "progression/economy/CurrencyManager.h"
#include "progression/economy/EnergyManager.h"

// What the player has at this moment.

inline int Gold()
{
    return AppInterface::CurrencyManager->goldAmount();
}
inline int Gems()
{
    return AppInterface::CurrencyManager->gemsAmount();
}
inline int Energy()
{
    return AppInterface::EnergyManager->CurrentEnergy();
}
