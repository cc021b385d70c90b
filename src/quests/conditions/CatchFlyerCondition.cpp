#include "quests/LevelItems.h"
#include "quests/conditions/ListeningCondition.h"
#include "store/ads/FlyerScript.h"

namespace
{
/// The player has caught a flyer. Until then one is always in the air: the next comes when it has flown off, stayed
/// behind on another level, or the game was closed.
class CatchFlyerCondition : public ListeningCondition
{
public:
    Ref<FlyerScript> flyer;

    DESCRIBE(CatchFlyerCondition, (TutorialCondition), (flyer))

private:
    bool CheckConditions() override
    {
        const bool isCaught = ListeningCondition::CheckConditions();
        if (!isCaught && !_inTheAir)
        {
            _inTheAir = &Instantiate(*flyer);
            _inTheAir->Object().SetPosition(LevelItems::CameraPosition());
        }
        return isCaught;
    }
    void Listen() override
    {
        WaitFor(FlyerScript::Emptied, [this](const FlyerScript& any) { return &any == _inTheAir.Get(); });
    }

    Ref<FlyerScript> _inTheAir;
};
REGISTER_TYPE(CatchFlyerCondition)
}
