#include "engine/scene/ObjectUniqueName.h"
#include "quests/LevelItems.h"
#include "quests/conditions/ListeningCondition.h"
#include "world/GameLevel.h"
#include "world/land/AreaBlocker.h"
#include "world/land/TapToClear.h"

namespace
{
/// A cloud is cleared: any, or the one with a unique name.
class ClearAreaBlockerCondition : public ListeningCondition
{
public:
    static constexpr const char* kLocalizationKey_Default_Description = "Clear a cloud by tapping it.";

    std::string requiredUniqueName; // wants the cloud's level forced: elsewhere the name is missing, too

    DESCRIBE(ClearAreaBlockerCondition, (TutorialCondition), (requiredUniqueName))

private:
    void Listen() override
    {
        WaitFor(AreaBlocker::StaticStoppedBlocking,
                [this](AreaBlocker& blocker) {
                    return InCorrectLevel() && GameLevel::Current && !GameLevel::Current->IsTearingDown &&
                           IsMeant(blocker);
                });
    }

    bool IsMet() const override { return _occurred || IsGone(); }
    bool IsGone() const
    {
        return InCorrectLevel() && !requiredUniqueName.empty() && !ObjectUniqueName::GetObject(requiredUniqueName);
    }

    /// The name stands on the blocker, below it, or on the cloud that it is a part of.
    bool IsMeant(const AreaBlocker& blocker) const
    {
        const auto* cloud = blocker.FindAbove<TapToClear>();
        const auto hasName = [this](const ObjectUniqueName* name) { return name->UniqueName() == requiredUniqueName; };
        return requiredUniqueName.empty() ||
               std::ranges::any_of((cloud ? cloud->Object() : blocker.Object()).FindAllBelow<ObjectUniqueName>(),
                                   hasName);
    }

    bool ShouldShowFindButton() const override
    {
        const auto stands = [](const AreaBlocker* blocker) { return blocker && blocker->IsRunning(); };
        return IsMeantElsewhere() || (GameLevel::Current && std::ranges::any_of(GameLevel::Current->Blockers, stands));
    }

    /// One that can be cleared goes before one that is out of reach.
    void FindInLevel() override
    {
        if (!GameLevel::Current)
            return;
        SceneObject* found = nullptr;
        for (const AreaBlocker* blocker : GameLevel::Current->Blockers)
            if (blocker && blocker->IsRunning() && IsMeant(*blocker))
            {
                const auto* cloud = blocker->FindAbove<TapToClear>();
                found = cloud && cloud->energyUIAttach ? cloud->energyUIAttach.Get() : &blocker->Object();
                if (cloud && cloud->IsEnabled())
                    break;
            }
        if (found)
            PointAtSign(*found);
    }

    std::string DefaultDescription() const override { return Localized(kLocalizationKey_Default_Description); }
};
REGISTER_TYPE(ClearAreaBlockerCondition)
}
