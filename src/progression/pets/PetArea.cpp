/*
 * Puts a model of each pet into the level and chooses the places they walk to. LetThemIn waits for
 * the level, spawns the pets there are and then listens for new ones. Each spawned PetInstance
 * gets a link back to this area, through which it asks for destinations that it can reach without
 * crossing fog or water.
 */
#include "progression/pets/PetArea.h"

#include "engine/core/Random.h"
#include "frame/AppInterface.h"
#include "items/model/BaseItemScript.h"
#include "progression/pets/PetInstance.h"
#include "progression/pets/PetManager.h"
#include "progression/pets/PetViewModel.h"
#include "world/GameLevel.h"
#include "world/GroundManager.h"

REGISTER_TYPE(PetArea)

void PetArea::OnStart()
{
    _level = FindAbove<GameLevel>();
    if (_level && AppInterface::PetManager)
        Run(LetThemIn());
}

Routine PetArea::LetThemIn()
{
    // Spawn takes a place from the level's ground, so no pet comes in before the level is set up.
    if (!_level->IsSetup)
        co_await Until([this] { return _level->IsSetup; });
    for (const auto& pet : AppInterface::PetManager->Pets())
        Spawn(*pet, {});
    // Nothing suspends the routine between the loop and this line, so a pet can't be added in
    // between and be missed.
    AppInterface::PetManager->PetAdded.Add(this, &PetArea::Spawn);
}

void PetArea::Spawn(PetViewModel& pet, const std::optional<glm::vec3>& position)
{
    SceneObject& model = *pet.Item()->InstantiateModel(petParent);
    model.SetName(pet.Item()->Name());
    model.SetPosition(position ? *position : GetRandomDestination());
    if (auto* instance = model.Find<PetInstance>())
    {
        instance->Area = this;
        // Has to happen before the instance starts, because PetInstance::OnStart does nothing
        // without a view model.
        instance->SetPetInstanceID(pet.InstanceID());
    }
}

glm::vec3 PetArea::GetRandomDestination() const
{
    for (const GroundType ground : {GroundType::Pets, GroundType::Restaurant, GroundType::Default})
    {
        auto cells = _level->Ground->GetSpacesWithGroundType(ground, false);
        // A single cell is no choice, as all pets would be sent to it, so the ground is asked
        // again with the other setting.
        if (cells.size() <= 1)
            cells = _level->Ground->GetSpacesWithGroundType(ground, true);
        if (!cells.empty())
            return GridUtil::ToCenter(cells[std::size_t(Random::Range(0, int(cells.size())))]);
    }
    return Object().Position();
}

glm::vec3 PetArea::GetRandomDestinationFrom(const glm::vec3& point) const
{
    constexpr int tries = 8;
    const GroundManager& ground = *_level->Ground;
    const bool isOnLand = ground.IsAreaValid(GridUtil::ToGridPoint(point)); // or every way leads through water
    const auto isBarred = [&](const glm::vec3& place)
    {
        const glm::ivec2 cell = GridUtil::ToGridPoint(place);
        return ground.IsAreaCovered(cell) || (isOnLand && !ground.IsAreaValid(cell));
    };
    for (int i = 0; i < tries; ++i)
    {
        const glm::vec3 destination = GetRandomDestination();
        // A distance of 3 gives 7 steps of about 0.43 each. The added 1 keeps the division below
        // from being by 0 when the destination is the point itself.
        const int steps = 1 + int(2 * glm::distance(point, destination)); // of half a cell
        int step = 0;
        // Step 0 is the starting point, so from a cell under fog every try fails. Only a way
        // without a barred place takes step beyond steps.
        while (step <= steps && !isBarred(glm::mix(point, destination, float(step) / float(steps))))
            ++step;
        if (step > steps)
            return destination;
    }
    // The caller gets its own position back, so the pet stays where it is until it asks again.
    return point;
}
