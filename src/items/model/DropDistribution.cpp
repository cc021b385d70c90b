#include "engine/content/DataAsset.h"
#include "engine/core/Types.h"

namespace
{
/// Items and their weights, as designers note them down.
class DropDistribution final : public DataAsset
{
public:
    std::vector<int> itemIds;
    std::vector<int> itemWeights; // beside them

    DESCRIBE(DropDistribution, (DataAsset), (itemIds, itemWeights))
};
REGISTER_TYPE(DropDistribution)
}
