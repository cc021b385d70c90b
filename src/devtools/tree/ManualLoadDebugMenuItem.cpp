#include "devtools/ManualSaves.h"
#include "devtools/tree/DebugMenuItem.h"
#include "engine/core/Types.h"

namespace
{
/// A node with a child for each save, which loads it.
class ManualLoadDebugMenuItem : public DebugMenuItem
{
public:
    DESCRIBE(ManualLoadDebugMenuItem, (DebugMenuItem), ())

private:
    void OnCreated() override
    {
        for (const ManualSaves::Save& save : ManualSaves::All())
            AddInstantChild(save.name, save.load);
        DebugMenuItem::OnCreated();
    }
};

REGISTER_TYPE(ManualLoadDebugMenuItem)
}
