#include "engine/core/Types.h"
#include "engine/scene/Component.h"

namespace
{
/// Marks what stands in a scene only for a trial.
class Delete_me : public Component
{
public:
    DESCRIBE(Delete_me, (Component), ())
};

REGISTER_TYPE(Delete_me)
}
