#pragma once

#include "app/rules/Mistakes.h"

/// What the content must keep to. Each rule stands in the source of its name. ContentCheck lists them, and
/// tests/content/Mistakes.json has a mistake against each.
namespace Rules
{
// Items
void ItemsHaveAKindAndAnId(Mistakes& mistakes);
void ItemsHaveANameAndAPicture(Mistakes& mistakes);
void ChainsEnd(Mistakes& mistakes);
void FindsComeHome(Mistakes& mistakes);
void WhatIsDraggedBarsNoWay(Mistakes& mistakes);
void TrophiesStay(Mistakes& mistakes);
void DailyOrdersPay(Mistakes& mistakes);

// Quests and the tutorial
void QuestsAreWhole(Mistakes& mistakes);
void StepsHaveTheirParts(Mistakes& mistakes);
void GiftsArrive(Mistakes& mistakes);
void TasksCanStillBeDone(Mistakes& mistakes);
void LessonsLookAtTheirThing(Mistakes& mistakes);

// Tables
void TablesNameItems(Mistakes& mistakes);
void TablesAreValid(Mistakes& mistakes);

// All others
void PicturesExist(Mistakes& mistakes);
void SignsAreInTheFonts(Mistakes& mistakes);
void TextsAreTranslated(Mistakes& mistakes);
void WindowsAreMenus(Mistakes& mistakes);
void PricesAreInTheCatalogue(Mistakes& mistakes);
void ScriptsAreInTheCatalogue(Mistakes& mistakes);
}
