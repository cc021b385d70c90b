/*
 * Lights the badge while the compendium holds an unclaimed reward; without a manager it stays off.
 */
#include "progression/compendium/CompendiumButtonScript.h"

#include "frame/AppInterface.h"
#include "progression/compendium/CompendiumManager.h"

REGISTER_TYPE(CompendiumButtonScript)

bool CompendiumButtonScript::IsBadged() const
{
    return AppInterface::CompendiumManager && AppInterface::CompendiumManager->HasUnlockableItems();
}
