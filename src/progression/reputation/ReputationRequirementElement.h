#pragma once

#include "engine/scene/Component.h"

#include <vector>

class Image;
class Localize_Text;
struct ReputationRequirement;

/// The part of a price that tells which title is asked for.
class ReputationRequirementElement : public Component
{
public:
    Ref<Image> iconImage;
    Ref<Localize_Text> requirementLabel;

    /// It has room for the first one.
    void PopulateWithRequirements(const std::vector<ReputationRequirement>& reputationRequirements);

    DESCRIBE(ReputationRequirementElement, (Component), (iconImage, requirementLabel))
};
