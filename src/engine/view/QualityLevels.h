#pragma once

#include "engine/content/DataAsset.h"

#include <vector>

/// How much a picture may cost.
struct QualityLevel
{
    std::string name;
    float particleShare = 1; // of what an effect asks for
    bool hasDriftingMist = true;

    /// One at least, where any were wanted.
    int Particles(int wanted) const;

    DESCRIBE(QualityLevel, (), (name, particleShare, hasDriftingMist))
};

/// content/View/QualityLevels.json: from the plainest to the richest, which holds until another is chosen.
class QualityLevels : public DataAsset
{
public:
    std::vector<QualityLevel> levels;

    static const std::vector<QualityLevel>& All();
    static const QualityLevel& Current();
    static const std::string& CurrentName() { return Current().name; }
    static void SetCurrent(std::size_t index);

    DESCRIBE(QualityLevels, (DataAsset), (levels))
};
