/*
 * Dresses a cloud on the cells of those blockers below it that hide items. OnFrame lays billows,
 * silhouettes and mist once; ShowLights adds or removes lights; RollAway replaces the cloud by one
 * puff per cell that rises and fades. All of them walk the list from Cells, whose order decides
 * which cells get a wisp or a light.
 */
#include "world/land/CloudLook.h"

#include "engine/core/Clock.h"
#include "engine/core/Types.h"
#include "engine/scene/SceneObject.h"
#include "engine/view/Ground.h"
#include "engine/view/GroundStyles.h"
#include "engine/view/Picture.h"
#include "engine/view/QualityLevels.h"
#include "items/model/BaseItemScript.h"
#include "items/view/BaseItemRendererScript.h"
#include "world/GameLevel.h"
#include "world/GroundManager.h"
#include "world/land/AreaBlocker.h"

REGISTER_TYPE(CloudLook)

namespace
{
Routine RiseAndFade(Ref<SceneObject> puff, float delay, float seconds)
{
    constexpr float rise = 0.5f;
    co_await Seconds(delay);
    for (float time = 0; time < seconds && puff; time += Clock::frameTime)
    {
        Picture& picture = *puff->FindBelow<Picture>();
        picture.tint.a = 1 - time / seconds;
        // Halfway through, the puff is half transparent and lifted by 0.25.
        picture.lift = rise * time / seconds;
        co_await NextFrame();
    }
    Destroy(puff);
}
}

std::vector<glm::ivec2> CloudLook::Cells() const
{
    std::vector<glm::ivec2> cells;
    for (const AreaBlocker* blocker : Object().FindAllBelow<AreaBlocker>(false))
        if (blocker->hideItems)
            for (const glm::ivec2 cell : blocker->BlockedArea())
                cells.push_back(cell);
    return cells;
}

/// Once, as soon as the items stand.
void CloudLook::OnFrame()
{
    const GameLevel* level = FindAbove<GameLevel>();
    // Tried again in later frames until the level is set up, since the silhouettes are looked up
    // from its items. Disabling the component afterwards keeps this from running twice.
    if (!level || !level->IsSetup)
        return;
    SetEnabled(false);

    // A nearer cloud lies on the one behind it, and its shadow is the seam between them.
    billows->SetEnabled(false);
    // The cast drops the fraction: a z of -7.6 raises the order by 7.
    billows->order -= int(Object().Position().z);
    billows->SetEnabled(true);
    int count = 0;
    for (const glm::ivec2 cell : Cells())
    {
        billows->SetCell(cell, billowStyle);
        // An item may be found at several cells but has one grid point, and gets its silhouette
        // just there.
        if (const BaseItemScript* item = level->Ground->GetItemInPosition(cell); item && item->GetGridPoint() == cell)
            if (const std::string style = item->Name() + "InFog"; GroundStyles::Get().styles.contains(style))
                silhouettes->SetCell(cell, style);
        // Counts from the middle of a group: with 16 cells per wisp, the 8th, 24th and 40th cell
        // get one, and a cloud of seven cells gets none.
        if (++count % cellsPerWisp == cellsPerWisp / 2 && QualityLevels::Current().hasDriftingMist)
            Instantiate(*wisp, &Object()).SetPosition(GridUtil::ToCenter(cell));
    }
}

void CloudLook::ShowLights(SceneObject& model, bool areOn) const
{
    // Old lights go first, so repeated calls don't pile them up.
    DestroyChildren(model);
    const std::vector<glm::ivec2> cells = Cells();
    // With 6 cells per light, 14 cells are lit at indices 0, 6 and 12. The step must be above 0
    // for the loop to advance.
    for (std::size_t i = 0; areOn && i < cells.size(); i += std::size_t(cellsPerLight))
        Instantiate(*light, &model).SetPosition(GridUtil::ToCenter(cells[i]));
}

void CloudLook::RollAway(const glm::vec3& from) const
{
    GameLevel& level = *FindAbove<GameLevel>();
    const std::vector<glm::ivec2> cells = Cells();
    const auto distance = [&](glm::ivec2 cell) { return glm::distance(GridUtil::ToCenter(cell), from); };
    // Starting at 1 keeps the division below from being by 0 when the one cell lies right at the
    // point.
    float furthest = 1;
    for (const glm::ivec2 cell : cells)
        furthest = std::max(furthest, distance(cell));
    for (const glm::ivec2 cell : cells)
    {
        // With a waveTime of 0.5, the furthest cell waits 0.5 seconds and one half as far away
        // 0.25.
        const float delay = waveTime * distance(cell) / furthest;
        SceneObject& copy = Instantiate(*puff, &level.Object());
        const float turn = float(cell.x * cell.y) * 2.4f; // each a little aside, or they would lie there like a quilt
        copy.SetPosition(GridUtil::ToCenter(cell) + 0.35f * glm::vec3(std::cos(turn), 0, std::sin(turn)));
        // Both the routine and the copies belong to the level, so they don't depend on the cloud,
        // which is about to go.
        level.Run(RiseAndFade(&copy, delay, fadeTime));
        // The item appears when its own puff is half faded: after 0.25 + 0.15 = 0.4 seconds in the
        // example above.
        if (const BaseItemScript* item = level.Ground->GetItemInPosition(cell); item && item->GetGridPoint() == cell)
            item->Renderer()->PopUp(delay + fadeTime / 2);
    }
}
