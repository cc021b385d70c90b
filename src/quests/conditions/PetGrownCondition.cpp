/*
 * Measures how near the best fed pet of one kind is to its second level, and is met when that
 * measure reaches 1. The check, the progress bar and the search in the level share one test of
 * kind, so they agree on which pets count.
 */
#include "frame/AppInterface.h"
#include "progression/pets/PetInstance.h"
#include "progression/pets/PetManager.h"
#include "progression/pets/PetViewModel.h"
#include "quests/LevelItems.h"
#include "quests/conditions/TutorialCondition.h"
#include "world/GameLevel.h"

namespace
{
/// A pet of this kind has eaten its way to the second level.
class PetGrownCondition : public TutorialCondition
{
public:
    Ref<BaseItemScript> pet;

    DESCRIBE(PetGrownCondition, (TutorialCondition), (pet))

private:
    // A null view model never fits, so callers may pass on whatever they get.
    bool IsMeant(const std::shared_ptr<PetViewModel>& any) const { return any && LevelItems::Fits(pet, any->Item()); }

    float ProgressBar() const override
    {
        float best = 0;
        // The best pet counts, not the sum: level 1 pets at 0.3 and 0.6 give 0.6, and one above
        // level 1 gives a full bar.
        for (const auto& any : AppInterface::PetManager->Pets())
            if (IsMeant(any))
                best = std::max(best, any->Level() > 1 ? 1 : any->FoodProgress());
        return best;
    }
    // The manager is tested first because ProgressBar uses it without a test.
    bool CheckConditions() override { return AppInterface::PetManager && ProgressBar() >= 1; }
    Sprite DefaultIcon() const override { return IconOf(pet); }

    bool ShouldShowFindButton() const override { return true; }
    void FindInLevel() override
    {
        for (const PetInstance* stroller : GameLevel::Current->Object().FindAllBelow<PetInstance>(false))
            if (IsMeant(stroller->ViewModel()))
                return LevelItems::Show(stroller->Object().Position());
    }
};
REGISTER_TYPE(PetGrownCondition)
}
