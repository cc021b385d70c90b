// Conditions whose answer never changes.

#include "quests/conditions/TutorialCondition.h"

namespace
{
// Answers false at each check, so a step that waits for it cannot be completed by playing. Its
// description makes the broken quest visible.
class ImpossibleCondition : public TutorialCondition
{
public:
    static constexpr const char* kLocalizationKey_Default_Description = "QUEST ERROR";

    DESCRIBE(ImpossibleCondition, (TutorialCondition), ())

private:
    bool CheckConditions() override { return false; }
    std::string DefaultDescription() const override { return Localized(kLocalizationKey_Default_Description); }
};
REGISTER_TYPE(ImpossibleCondition)

class TotalItemsBoughtCondition : public TutorialCondition
{
public:
    int itemId = 0;
    int requiredAmount = 0;

    DESCRIBE(TotalItemsBoughtCondition, (TutorialCondition), (itemId, requiredAmount))

private:
    bool CheckConditions() override { return false; }
};
REGISTER_TYPE(TotalItemsBoughtCondition)

class SubCategoryExistsCondition : public TutorialCondition
{
public:
    DESCRIBE(SubCategoryExistsCondition, (TutorialCondition), ())

private:
    // True from the first check on, so it never holds up a step.
    bool CheckConditions() override { return true; }
};
REGISTER_TYPE(SubCategoryExistsCondition)

class ClickedFindCondition : public TutorialCondition
{
public:
    static constexpr const char* kLocalizationKey_Default_Description = "Click the Quest Go Button";

    DESCRIBE(ClickedFindCondition, (TutorialCondition), ())

private:
    // Already met at the first check, without looking at any click. What it adds to a step is its
    // description, which points the player to the button.
    bool CheckConditions() override { return true; }
    std::string DefaultDescription() const override { return Localized(kLocalizationKey_Default_Description); }
};
REGISTER_TYPE(ClickedFindCondition)
}
