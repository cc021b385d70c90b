#include "app/rules/ContentFiles.h"
#include "app/rules/Rules.h"
#include "engine/content/Content.h"

#include <nlohmann/json.hpp>

/// A hand points at it, which a player sees only there, also after a restart. The hand that merges leads there itself.
void Rules::LessonsLookAtTheirThing(Mistakes& mistakes)
{
    for (const auto& [path, root] : ContentFiles::Stories())
    {
        const Json steps = Content::ReadJsonFile(path + ".json").value("children", Json::object());
        for (const auto& [name, step] : steps.items())
            if (const std::string text = step.dump(); text.find("targetItemClass") != text.npos &&
                                                      text.find("ToLookAt") == text.npos &&
                                                      step.value("extends", "") != "@Story/Steps/MergeLesson")
                mistakes.Add(path, name + ": a lesson with a targetItemClass wants itemPrefabToLookAt, too");
    }
}
