/*
 * Checks the direct children of each story, its steps: each active one needs an IQuestStep, and
 * only a TutorialStep may have children, with the four known names.
 */
#include "app/rules/ContentFiles.h"
#include "app/rules/Rules.h"
#include "quests/tutorial/TutorialStep.h"

void Rules::StepsHaveTheirParts(Mistakes& mistakes)
{
    static const std::set<std::string> parts{"When", "Unless", "While", "Then"};
    for (const auto& [path, root] : ContentFiles::Stories())
        for (const SceneObject* step : root->Children())
        {
            // An inactive step is skipped together with its parts.
            if (!step->IsActive())
                continue;
            if (!step->Find<IQuestStep>())
                mistakes.Add(path, *step, "a step is a condition, or extends one of @Story/Steps");
            // Under a TutorialStep "Then" passes and "Else" is reported; under any other step both
            // are.
            for (const SceneObject* part : step->Children())
                if (!step->Find<TutorialStep>() || !parts.contains(part->Name()))
                    mistakes.Add(path, *part, "only scripted steps have parts: When, Unless, While and Then");
        }
}
