/*
 * Registers the gallery's entries for quests and for single steps of the story. The quest entries
 * share TakeThreeQuests, which spawns the quests that LiveQuest then looks up by name. The story
 * entries go through Stage, which keeps one step alive at a time and starts it without its usual
 * conditions. The feast also needs LayTheLongTable, which changes the level itself.
 */
#include "Gallery.h"
#include "app/DrivenGame.h"
#include "engine/content/Content.h"
#include "engine/scene/ObjectUniqueName.h"
#include "items/kinds/Repairable.h"
#include "items/model/ItemFactory.h"
#include "quests/LevelItems.h"
#include "quests/Quest.h"
#include "quests/QuestManager.h"
#include "quests/tutorial/TutorialStep.h"
#include "quests/windows/QuestDetailsWindow.h"
#include "quests/windows/QuestWindows.h"
#include "ui/menus/UIManager.h"
#include "world/GameLevel.h"
#include "world/GroundManager.h"
#include "world/land/TapToClear.h"

namespace
{
Quests::Quest* LiveQuest(const std::string& name)
{
    // Callers use the result unchecked, so the quest must have been spawned by TakeThreeQuests
    // first.
    return AppInterface::QuestManager->LiveQuest(name);
}

/// One that waits for its reward, one that is half done, and one that is new.
void TakeThreeQuests(DrivenGame& game)
{
    const std::pair<const char*, int> quests[] = {{"MarketDay", 99}, {"HensAndWheat", 2}, {"GreenFingers", 2}};
    for (const auto& [name, step] : quests)
        Ref<Quests::Quest>(AppInterface::QuestManager->SpawnQuest(name))->SkipToStep(step);
    // Closes what spawning and skipping may have opened, so that each picture starts from the bare
    // level.
    Gallery::CloseWindows(game);
}

void LayTheLongTable(DrivenGame& game)
{
    for (TapToClear* cloud : GameLevel::Current->Object().FindAllBelow<TapToClear>(false))
        cloud->DestroySelf();
    // Gives the clouds time to go before the ground below them is changed.
    game.Wait(3);
    GroundManager& ground = *GameLevel::Current->Ground;
    for (const char* broken : {"BrokenBandstand", "BrokenTable"})
        if (BaseItemScript* item = LevelItems::First(ItemFactory::GetPrefabBaseItemByName(broken)))
        {
            // The new id and the cell are read before RemoveItem, after which the item may be
            // gone. Removal comes before AddItem, so that the cell is free for the repaired one. A
            // broken item that isn't in the level is passed over.
            const int repaired = item->Find<Repairable>()->repairedItem->uniqueId;
            const glm::ivec2 cell = item->GetGridPoint();
            ground.RemoveItem(*item);
            ground.AddItem(repaired, cell);
        }
    Instantiate(Content::Template("Story/Feast"), ObjectUniqueName::GetObject("FeastTable"));
    // The overlay and the items' own signs are put away, so that nothing lies over the feast.
    AppInterface::UIManager->HideGameOverlayWindow();
    AppInterface::UIManager->ShowItemUI(false);
    game.Wait(3);
}

/// A step of the story by itself, in place of the one before.
void Stage(const std::string& file, const std::string& step)
{
    // Outlives the call, so that the next one can find the step before. After StoryComic, for
    // example, StoryDialog first destroys the comic. The check covers the first call and a step
    // that has already gone by itself.
    static Ref<TutorialStep> staged;
    if (staged)
        DestroyNow(&staged->Object());
    // Copies the one child out of the template, so that the other steps of the file don't start
    // along with it.
    staged = Instantiate(*Content::Template(file).FindChild(step)).Find<TutorialStep>();
    // With no delay and no conditions left, CheckConditions has nothing to hold the step back.
    // Both must be set before that call.
    staged->initialDelay = 0;
    staged->enterConditions.clear();
    staged->CheckConditions();
}
}

[[maybe_unused]] static const bool questWindows = Gallery::Add({
    {"QuestHud", [](DrivenGame&) {}, TakeThreeQuests},
    {"Quest", [](DrivenGame&) { ShowQuestWindow(LiveQuest("HensAndWheat")); }, TakeThreeQuests},
    {"QuestDone", [](DrivenGame& game) { game.Play("tap Quests"); }, TakeThreeQuests},
    {"QuestList",
     [](DrivenGame&) { AppInterface::UIManager->CreateAndAddMenuFromResource<DefaultMenu>("QuestListWindow"); },
     TakeThreeQuests},
    {"QuestDetails",
     [](DrivenGame&)
     {
         // Created directly rather than by a tap, so it has to be given its quest here.
         AppInterface::UIManager->CreateAndAddMenuFromResource<QuestDetailsWindow>("QuestDetailsWindow")
             ->Populate(*LiveQuest("HensAndWheat"), true);
     },
     TakeThreeQuests},
    {"StoryComic",
     [](DrivenGame& game)
     {
         Stage("Story/Tutorial", "Comic");
         game.Play("wait 0.2\ntap FirstTap\ntap SecondTap");
     }},
    {"StoryDialog",
     [](DrivenGame& game)
     {
         Stage("Quests/OpenTheStall", "Meet");
         game.Play("wait 0.5\ntap Next");
     }},
    {"StoryGift", [](DrivenGame&) { Stage("Quests/NewOnTheMenu", "Mill"); }},
    {"StoryFeast", [](DrivenGame&) { Stage("Quests/TheFeast", "Speeches"); }, LayTheLongTable},
    {"StoryHint", [](DrivenGame&) { Stage("Story/Tutorial", "Weeds"); }},
});
