/*
 * Plays a film in which copies of the level's trucks take the parts of placeholders.
 * PlayInterstitial gathers the trucks by id, has StandIn copy the one that a binding asks for, and
 * gives the copies to the stage manager. Stage 0 starts last, when its tracks are already bound to
 * the copies.
 */
#include "world/films/Interstitial.h"

#include "engine/core/Types.h"
#include "engine/view/Picture.h"
#include "engine/view/Timeline.h"
#include "frame/AppInterface.h"
#include "items/model/BaseItemScript.h"
#include "items/view/BaseItemRendererScript.h"
#include "kitchen/appliances/ApplianceScript.h"
#include "kitchen/workers/SousGorm.h"
#include "ui/widgets/Show.h"
#include "world/GameLevel.h"
#include "world/GroundManager.h"
#include "world/films/TimelineStageManager.h"
#include "world/travel/SceneTransitionManager.h"

REGISTER_TYPE(Interstitial::TruckBinding)
REGISTER_TYPE(Interstitial)

namespace
{
Routine StickTo(Ref<SceneObject> anchor, Ref<SceneObject> follower)
{
    // Both are tested again after each frame, so the routine ends once either is gone.
    while (anchor && follower)
    {
        follower->SetPosition(anchor->Position());
        follower->SetRotation(anchor->Rotation());
        co_await NextFrame();
    }
}
}

void Interstitial::OnCreated()
{
    Show(skipButton, false);
    Show(root, false);
}

float Interstitial::Duration() const
{
    const auto* timeline = FindBelow<Timeline>();
    return timeline ? timeline->duration : 0;
}

void Interstitial::PlayInterstitial()
{
    Show(skipButton, true);
    Show(authoringPreviewCamera, false);
    Log::Info("Playing Interstitial {}", Name());
    Show(root, true);

    Trucks trucks;
    // The first truck found with a given uniqueId is kept, as a binding can name just the id.
    for (BaseItemScript* item : GameLevel::Current->Ground->GetAllItems())
        if (const auto* appliance = item->Find<ApplianceScript>();
            appliance && appliance->isFoodTruck && !trucks.contains(item->uniqueId))
            trucks[item->uniqueId] = item;
        else if (const auto* cook = item->Find<SousGorm>(); cook && cook->TruckInstance())
            item->Renderer()->SetVisible(!hideTrucks); // at the wheel
    // Runs over the placeholders, not the bindings: with three placeholders and two bindings,
    // index 2 gets nullptr. So does a binding whose truck isn't in the level, and the stage
    // manager then fills the part with an empty object.
    for (std::size_t i = 0; i < timelineStageManager->bindingProxies.size(); ++i)
        timelineStageManager->ApplyBindingReplacementToAllStages(
            int(i), i < truckBindings.size() ? StandIn(truckBindings[i], trucks) : nullptr);
    SetTruckVisibility(trucks, false);
    timelineStageManager->PlayStage(0);
}

SceneObject* Interstitial::StandIn(const TruckBinding& binding, const Trucks& trucks)
{
    const auto* truck = trucks.Get(binding.truckID);
    if (!truck)
        return nullptr;
    SceneObject* copy = (*truck)->InstantiateModel(nullptr);
    copy->SetPosition((*truck)->GetPosition());
    // Toggles instead of setting: a picture that is already flipped turns back when the binding is
    // mirrored, and stays as it is when not.
    for (Picture* picture : copy->FindAllBelow<Picture>())
        picture->isFlipped ^= binding.isMirrored;
    if (binding.parentConstrain)
        Run(StickTo(binding.parentAttachment, copy));
    return copy;
}

void Interstitial::SetTruckVisibility(const Trucks& unlockedTrucks, bool visible) const
{
    for (const auto& [id, truck] : unlockedTrucks)
    {
        Log::Info("truck: {0} id: {1}", truck->Name(), id);
        if (hideTrucks)
            truck->Renderer()->SetVisible(visible);
    }
}

void Interstitial::SkipInterstitial()
{
    Log::Info("Skipping Interstitial...");
    Show(skipButton, false);
    AppInterface::SceneTransitionManager->SkipFilm();
}
