#include "app/rules/ContentCheck.h"

#include "app/rules/ContentFiles.h"
#include "app/rules/Rules.h"
#include "engine/content/Content.h"
#include "engine/core/Log.h"
#include "engine/scene/SceneObject.h"
#include "frame/AppInterface.h"
#include "frame/config/GameConfig.h"
#include "items/model/BaseItemRegistry.h"
#include "items/model/ItemFactory.h"

namespace
{
/// A mistake against a vital one would spoil other items and quests, and the town. So the game looks, too, before it
/// begins.
constexpr struct
{
    void (*look)(Mistakes&);
    bool isVital = false;
} rules[]{{Rules::ItemsHaveAKindAndAnId, true},
          {Rules::QuestsAreWhole, true},
          {Rules::StepsHaveTheirParts, true},
          {Rules::GiftsArrive, true},
          {Rules::TablesNameItems, true},
          {Rules::ItemsHaveANameAndAPicture},
          {Rules::ChainsEnd},
          {Rules::FindsComeHome},
          {Rules::WhatIsDraggedBarsNoWay},
          {Rules::TrophiesStay},
          {Rules::DailyOrdersPay},
          {Rules::TasksCanStillBeDone},
          {Rules::LessonsLookAtTheirThing},
          {Rules::PicturesExist},
          {Rules::SignsAreInTheFonts},
          {Rules::TablesAreValid},
          {Rules::TextsAreTranslated},
          {Rules::WindowsAreMenus},
          {Rules::PricesAreInTheCatalogue},
          {Rules::ScriptsAreInTheCatalogue}};

/// What can't be read is a mistake like any other.
template<class Look>
void LookAt(Mistakes& mistakes, Look look)
{
    try
    {
        look();
    }
    catch (const std::exception& mistake)
    {
        mistakes.AddLine(mistake.what());
    }
}
}

void ContentCheck::Run()
{
    Mistakes mistakes;
    for (const auto& rule : rules)
        if (rule.isVital)
            rule.look(mistakes);
    if (!mistakes.Lines().empty())
        throw JsonError(mistakes.Lines().front());
}

std::vector<std::string> ContentCheck::FindMistakes()
{
    Mistakes mistakes, logged;
    const auto listening = Log::Listen(
        [&](const LogEntry& entry)
        {
            if (entry.level >= LogLevel::Warning)
                logged.AddLine(entry.message);
        });
    for (const std::string& path : ContentFiles::All())
        LookAt(mistakes, [&] { Content::Find(path); });
    if (!mistakes.Lines().empty())
        return mistakes.Lines(); // the rules would miss what can't be read once more

    // Some of them look for items and quests as in a developer's game.
    AppInterface::Config = &Content::Asset<GameConfig>("Config/Development");
    SceneObject::Create("Items").Add<BaseItemRegistry>();
    ItemFactory::SetupFactory(false);
    for (const auto& rule : rules)
        LookAt(mistakes, [&] { rule.look(mistakes); });
    return mistakes.Lines().empty() ? logged.Lines() : mistakes.Lines();
}
