/*
 * Finds the quality level in force in a list that is loaded once from content, and scales particle
 * counts by it. Until an index is chosen, the last level of the list holds.
 */
#include "engine/view/QualityLevels.h"

#include "engine/content/Content.h"
#include "engine/core/PerGame.h"
#include "engine/core/Types.h"

#include <cmath>

REGISTER_TYPE(QualityLevel)
REGISTER_TYPE(QualityLevels)

namespace
{
PerGame<std::optional<std::size_t>> chosenQuality;
}

int QualityLevel::Particles(int wanted) const
{
    // Rounded up, so 3 wanted at a share of 0.1 make 0.3 and thus 1.
    return int(std::ceil(float(wanted) * particleShare));
}

const std::vector<QualityLevel>& QualityLevels::All()
{
    static Ref<QualityLevels> asset;
    if (!asset)
        asset = &Content::Asset<QualityLevels>("View/QualityLevels");
    return asset->levels;
}

const QualityLevel& QualityLevels::Current()
{
    return All().at(chosenQuality.Get().value_or(All().size() - 1));
}

void QualityLevels::SetCurrent(std::size_t index)
{
    chosenQuality = index;
}
