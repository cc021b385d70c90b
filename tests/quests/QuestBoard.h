/*
 * Gives tests a small board on which they write quests, steps and other objects as JSON. The text
 * becomes a template, the template becomes a live object, and the test then drives it by flipping
 * switch conditions and stepping the engine. Closing and opening the quest manager again stands
 * for a restart of the game.
 */
#pragma once

#include "engine/content/TemplateReader.h"
#include "hud/notifications/NotificationManager.h"
#include "items/Board.h"
#include "quests/Quest.h"
#include "quests/QuestManager.h"
#include "quests/conditions/TutorialCondition.h"
#include "ui/menus/UIManager.h"
#include "world/travel/LevelUnlockManager.h"

/// A condition that the test meets.
class SwitchCondition : public TutorialCondition
{
public:
    bool isMet = false;

    bool CheckConditions() override { return isMet; }

    // Describing isMet lets JSON set it, which is how the met text below makes a step that is done
    // from the start.
    DESCRIBE(SwitchCondition, (TutorialCondition), (isMet))
};

/// The small board, with quests that the test writes.
class QuestBoard : public Board
{
protected:
    using Quest = Quests::Quest;

    QuestBoard()
    {
        Open(AppInterface::NotificationManager);
        Open(AppInterface::LevelUnlockManager);
        Open(AppInterface::QuestManager);
    }

    static Managers::QuestManager& Manager() { return *AppInterface::QuestManager; }

    /// Each step is the list of its components, without the brackets.
    static Quest& Write(const std::string& name, const std::string& fields, const std::vector<std::string>& steps = {})
    {
        Json file = Json::parse(R"({ "components": [{ "Quest": {)" + fields + "} }] }");
        // Steps are named by letter, 0 as A and 1 as B, so a reference such as @./A reaches the
        // first one. The letters run out after 26.
        for (std::size_t i = 0; i < steps.size(); ++i)
            file["children"][std::string(1, char('A' + i))]["components"] = Json::parse("[" + steps[i] + "]");
        return *TemplateReader::Read("Quests/" + name, name, file).Find<Quest>();
    }
    static Quest& Begin(const std::string& name, const std::string& fields, const std::vector<std::string>& steps = {})
    {
        // Returns the spawned quest, not the template that Write() leaves under Quests/ for
        // references by path.
        return *Manager().SpawnQuest(Write(name, fields, steps));
    }

    /// An object out of its JSON.
    static SceneObject& Make(const std::string& json)
    {
        // Numbers the paths, Tests/Made1, Tests/Made2 and so on, so that no template takes the
        // place of an earlier one.
        static int made = 0;
        return Instantiate(TemplateReader::Read(fmt::format("Tests/Made{}", ++made), "Made", Json::parse(json)));
    }
    template<class T = TutorialCondition>
    static T& MakePart(const std::string& components)
    {
        return *Make(R"({ "components": [)" + components + "] }").Find<T>();
    }

    // The cast throws if the step's condition is of another type.
    static void Meet(Quest& quest, int step) { dynamic_cast<SwitchCondition&>(*quest.Steps()[step]).isMet = true; }
    static void Frame() { Engine::Step(0.02f); }

    /// As after a restart.
    static void ReopenQuests()
    {
        // The old manager has to go before the new one opens. Tests look their quests up again
        // afterwards.
        DestroyNow(&Manager().Object());
        Open(AppInterface::QuestManager);
    }

    static constexpr const char* unmet = R"("SwitchCondition")";
    static constexpr const char* met = R"({ "SwitchCondition": { "isMet": true } })";
};
