/*
 * Starts cinematic mode on construction and ends it on destruction, if there is a UIManager at
 * that moment.
 */
#include "ui/menus/CinematicScope.h"

#include "frame/AppInterface.h"
#include "ui/menus/UIManager.h"

CinematicScope::CinematicScope()
{
    if (AppInterface::UIManager)
        AppInterface::UIManager->StartCinematicMode();
}

CinematicScope::~CinematicScope()
{
    if (AppInterface::UIManager)
        AppInterface::UIManager->EndCinematicMode();
}
