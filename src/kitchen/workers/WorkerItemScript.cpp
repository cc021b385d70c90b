#include "engine/core/Types.h"
#include "items/model/BaseItemScript.h"

namespace
{
/// The item of somebody who works in town. Its template's layer lets it take a tap before what stands behind it.
class WorkerItemScript : public BaseItemScript
{
public:
    DESCRIBE(WorkerItemScript, (BaseItemScript), ())
};
REGISTER_TYPE(WorkerItemScript)
}
