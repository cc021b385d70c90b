// Conditions on where the player is.

#include "quests/conditions/TutorialCondition.h"
#include "world/GameLevel.h"

namespace
{
// False for each type while there is no current level, so the conditions below simply wait until
// one is there.
bool IsOnLevelOfType(LevelType type)
{
    return GameLevel::Current && GameLevel::Current->Type() == type;
}

/// On the level to go to; without one, anywhere away from home.
class EnteredExpeditionCondition : public TutorialCondition
{
public:
    static constexpr const char* kLocalizationKey_Default_Description = "Go on an adventure!";

    DESCRIBE(EnteredExpeditionCondition, (TutorialCondition), ())

private:
    bool CheckConditions() override
    {
        // With a level given, the base class's test for that level decides and the type is not
        // looked at. Without one, the current level must be of type EXPEDITION.
        return levelToGoTo ? !IsMeantElsewhere() : IsOnLevelOfType(LevelType::EXPEDITION);
    }
    std::string DefaultDescription() const override { return Localized(kLocalizationKey_Default_Description); }
};
REGISTER_TYPE(EnteredExpeditionCondition)

class EnteredFarmCondition : public TutorialCondition
{
public:
    static constexpr const char* kLocalizationKey_Default_Description = "Return home.";

    DESCRIBE(EnteredFarmCondition, (TutorialCondition), ())

private:
    // Asks where the player is, not whether a journey took place, so a player who is at home
    // already meets it at once.
    bool CheckConditions() override { return IsOnLevelOfType(LevelType::HOME); }
    std::string DefaultDescription() const override { return Localized(kLocalizationKey_Default_Description); }
};
REGISTER_TYPE(EnteredFarmCondition)

class MergeSceneEnteredCondition : public TutorialCondition
{
public:
    static constexpr const char* kLocalizationKey_Default_Description = "Return to farm.";

    DESCRIBE(MergeSceneEnteredCondition, (TutorialCondition), ())

private:
    // The same test as in EnteredFarmCondition; the two differ only in the text they show.
    bool CheckConditions() override { return IsOnLevelOfType(LevelType::HOME); }
    std::string DefaultDescription() const override { return Localized(kLocalizationKey_Default_Description); }
};
REGISTER_TYPE(MergeSceneEnteredCondition)
}
