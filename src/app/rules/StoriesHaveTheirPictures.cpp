/*
 * Looks at the pictures that a story shows: the quest's icon, the icons of its conditions, and the
 * portrait and featured sprite of its tutorial steps. One lambda judges them all and names the
 * component's object in the mistake.
 */
#include "app/rules/ContentFiles.h"
#include "app/rules/Rules.h"
#include "engine/draw/SpriteArt.h"
#include "quests/Quest.h"
#include "quests/conditions/TutorialCondition.h"
#include "quests/tutorial/TutorialStep.h"

void Rules::StoriesHaveTheirPictures(Mistakes& mistakes)
{
    for (const auto& [path, root] : ContentFiles::Stories())
    {
        const auto look = [&](const Component& owner, const Sprite& sprite)
        {
            // An empty sprite means that none was asked for, so it passes.
            if (sprite && !SpriteArt::Exists(sprite))
                mistakes.Add(path, owner.Object(), fmt::format("there is no picture \"{}\"", sprite.name));
        };
        if (const auto* quest = root->Find<Quests::Quest>())
            look(*quest, quest->icon);
        for (const auto* condition : root->FindAllBelow<TutorialCondition>())
            look(*condition, condition->customIcon);
        for (const auto* step : root->FindAllBelow<TutorialStep>())
        {
            look(*step, step->portraitSprite);
            look(*step, step->dialogueFeaturedSprite);
        }
    }
}
