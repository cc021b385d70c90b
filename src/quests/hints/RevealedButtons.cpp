/*
 * Unhides the HUD buttons that the player's progress has already revealed. Once, on start, it goes
 * through past quests as a whole and through the passed steps of the tutorial and the current
 * quests, looking for actions that unhide a named object. It never hides anything.
 */
#include "engine/core/Types.h"
#include "engine/scene/ObjectUniqueName.h"
#include "frame/AppInterface.h"
#include "frame/save/PersistedHideable.h"
#include "quests/IQuestStep.h"
#include "quests/QuestManager.h"
#include "quests/hints/UniqueNamedObjectAction.h"
#include "quests/tutorial/TutorialManager.h"

namespace
{
/// On the HUD: shows each button that a step of the story has revealed. The device remembers them too, but the story
/// goes with the account, which may have come from elsewhere.
class RevealedButtons : public Component
{
public:
    DESCRIBE(RevealedButtons, (Component), ())

private:
    void OnStart() override
    {
        const Managers::QuestManager* quests = AppInterface::QuestManager;
        // Spares the search through all quests when no button is hidden.
        if (!quests || std::ranges::none_of(Object().FindAllBelow<PersistedHideable>(), &PersistedHideable::IsHidden))
            return;
        for (const std::string& name : quests->PastQuests())
            if (const Quests::Quest* past = Managers::QuestManager::FindTemplate(name))
                RevealWhatCameIn(past->Object());
        if (AppInterface::TutorialManager)
            RevealWhatCameBefore(*AppInterface::TutorialManager);
        for (const Quests::Quest* quest : quests->CurrentQuests())
            RevealWhatCameBefore(*quest);
    }

    static void RevealWhatCameBefore(const Quests::Quest& quest)
    {
        // The current step is left out: at step 2 of 5, steps 0 and 1 are searched. The minimum
        // keeps the index in range when CurrentStep has passed the last one.
        for (int step = 0; step < std::min(quest.CurrentStep(), quest.StepCount()); ++step)
            RevealWhatCameIn(dynamic_cast<Component*>(quest.Steps()[std::size_t(step)])->Object());
    }

    static void RevealWhatCameIn(const SceneObject& steps)
    {
        // Only actions with the message "Unhide" count, and a target without a PersistedHideable
        // is passed over.
        for (const auto* action : steps.FindAllBelow<UniqueNamedObjectAction>())
            if (const SceneObject* button = ObjectUniqueName::GetObject(action->objectNameTarget);
                button && action->activateMessage == "Unhide")
                if (auto* hideable = button->Find<PersistedHideable>(); hideable && hideable->IsHidden())
                    hideable->Unhide();
    }
};
REGISTER_TYPE(RevealedButtons)
}
