// Ways into the collection for buttons and quests.

#include "items/info/ItemHints.h"
#include "items/model/BaseItemScript.h"
#include "progression/ProgressionWindows.h"

namespace
{
// Two components whose Activate opens a part of the collection: one shows a given item, the other
// the trophy chain. The first dereferences itemToFind, so it must be set before Activate runs.
class ShowItemInCompendiumAction : public Component
{
public:
    Ref<BaseItemScript> itemToFind;

    void Activate() { ItemHints::ShowInCollection(*itemToFind, false); }

    DESCRIBE(ShowItemInCompendiumAction, (Component), (itemToFind, Activate))
};
REGISTER_TYPE(ShowItemInCompendiumAction)

class ShowTrophyChain : public Component
{
public:
    void Activate() { ShowTrophyMergeChainMenu(); }

    DESCRIBE(ShowTrophyChain, (Component), (Activate))
};
REGISTER_TYPE(ShowTrophyChain)
}
