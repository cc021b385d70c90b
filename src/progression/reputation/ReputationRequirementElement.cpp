/*
 * Fills the label and icon of a price from the first reputation requirement in a list.
 */
#include "progression/reputation/ReputationRequirementElement.h"

#include "engine/core/Types.h"
#include "engine/ui/Image.h"
#include "progression/reputation/Reputation.h"
#include "progression/reputation/ReputationRequirement.h"
#include "ui/binding/Localize_Text.h"

REGISTER_TYPE(ReputationRequirementElement)

void ReputationRequirementElement::PopulateWithRequirements(
    const std::vector<ReputationRequirement>& reputationRequirements)
{
    // Emptiness is tested first because front() needs an element. On either failure the label and
    // icon stay as they were.
    if (reputationRequirements.empty() || !reputationRequirements.front().IsValid())
        return;
    const ReputationRequirement& first = reputationRequirements.front();
    requirementLabel->SetLocalizationKey(first.reputationTitle->data);
    iconImage->sprite = first.RegisteredReputation()->iconSprite;
}
