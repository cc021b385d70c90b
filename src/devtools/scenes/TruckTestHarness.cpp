#include "engine/core/Types.h"
#include "engine/scene/SceneObject.h"
#include "engine/view/Animator.h"
#include "kitchen/workers/trucks/FoodTruck_Index.h"
#include "ui/widgets/Show.h"

namespace
{
/// Tries a truck's motions and toppers without a game around it. The scene "TruckTest" has its buttons.
class TruckTestHarness : public Component
{
public:
    // Each of a cycle is offered in its turn.
    std::vector<Ref<SceneObject>> cookingButtons; // start, finish
    std::vector<Ref<SceneObject>> drivingButtons; // arrive, unpack, drive

    void StepCooking()
    {
        _animator->Fire(_cookingStep == 0 ? "Cook" : "Celebrate");
        ShowOnly(cookingButtons, _cookingStep = 1 - _cookingStep);
    }

    void StepDriving()
    {
        constexpr std::array triggers{"Idle", "Unpack", "Drive"};
        _animator->Fire(triggers[std::size_t(_drivingStep)]);
        ShowOnly(drivingButtons, _drivingStep = (_drivingStep + 1) % int(triggers.size()));
    }

    void SetTruckLevel(int level) { _truck->SetTruckLevel(level); }

    DESCRIBE(TruckTestHarness, (Component), (cookingButtons, drivingButtons, StepCooking, StepDriving, SetTruckLevel))

private:
    // The item below stays switched off, or it would ask for the game. Only its model comes to life.
    void OnStart() override
    {
        _truck = FindBelow<FoodTruck_Index>();
        _truck->Object().SetParent(&Object(), false);
        _animator = _truck->Find<Animator>();
        ShowOnly(cookingButtons, _cookingStep);
        ShowOnly(drivingButtons, _drivingStep);
    }

    Ref<FoodTruck_Index> _truck;
    Ref<Animator> _animator;
    int _cookingStep = 0;
    int _drivingStep = 2; // it stands open
};

REGISTER_TYPE(TruckTestHarness)
}
