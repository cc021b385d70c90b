#include "engine/core/Types.h"
#include "engine/ui/Image.h"
#include "items/model/BaseItemTappableUI.h"

namespace
{
/// Shows what the next region holds. It takes a tap and does nothing with it.
class NextClusterUI : public Component, public BaseItemTappableUI
{
public:
    Ref<Image> rewardIcon, rewardIcon2;

    void DidTapItemUi() override {}

    DESCRIBE(NextClusterUI, (Component), (rewardIcon, rewardIcon2))
};
REGISTER_TYPE(NextClusterUI)
}
