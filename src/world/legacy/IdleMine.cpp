#include "engine/content/DataAsset.h"
#include "engine/core/Types.h"
#include "engine/scene/SceneObject.h"

namespace
{
/// A mine that was to yield items while the player is away.
class IdleMine : public DataAsset
{
public:
    int id = 0;
    std::vector<int> gainedItemIds;
    std::vector<float> gainedItemValues; // beside them
    float valuePerSecond = 0;
    Ref<SceneObject> modelTemplate, readoutTemplate;

    DESCRIBE(IdleMine, (DataAsset),
             (id, gainedItemIds, gainedItemValues, valuePerSecond, modelTemplate, readoutTemplate))
};
REGISTER_TYPE(IdleMine)
}
