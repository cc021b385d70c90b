#include "devtools/DebugMenuScript.h"

#include "devtools/BoardCheats.h"
#include "engine/core/Clock.h"
#include "frame/AppInterface.h"
#include "progression/compendium/CompendiumManager.h"
#include "ui/widgets/Show.h"
#include "world/GameLevel.h"

REGISTER_TYPE(DebugMenuScript)

void DebugMenuScript::ToggleFastMode()
{
    IsFastMode = !IsFastMode;
    Show(fastModeObject, IsFastMode);
    if (IsFastMode)
        lastFastModeMerge = Clock::time;
    FastModeUpdated.Raise(IsFastMode);
}

void DebugMenuScript::OnFrame()
{
    if (!IsFastMode || Clock::time - lastFastModeMerge <= fastModeMergeInterval || !GameLevel::Current)
        return;
    BoardCheats::_MergeAllItems();
    AppInterface::CompendiumManager->DEBUG_ClaimAllUnlockedRewards();
    lastFastModeMerge = Clock::time;
}
