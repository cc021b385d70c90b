#pragma once

#include "engine/content/DataAsset.h"
#include "quests/Quest.h"

/// The quests that come by themselves, when another one is collected or an item is discovered.
class QuestsPrereqRegistry final : public DataAsset
{
public:
    static constexpr const char* QuestsPrereqRegistryPath = "QuestsPrereqRegistry";

    std::vector<Ref<Quests::Quest>> questsWithPrereqs;

    /// None when the content has none.
    static const QuestsPrereqRegistry* Instance();

    DESCRIBE(QuestsPrereqRegistry, (DataAsset), (questsWithPrereqs))
};
