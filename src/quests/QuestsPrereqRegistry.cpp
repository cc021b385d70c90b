/*
 * Registers the asset type and looks the registry up by its fixed path in the content.
 */
#include "quests/QuestsPrereqRegistry.h"

#include "engine/content/Content.h"
#include "frame/levels/SceneManifest.h"
#include "items/model/BaseItemScript.h"

REGISTER_TYPE(QuestsPrereqRegistry)

const QuestsPrereqRegistry* QuestsPrereqRegistry::Instance()
{
    return Content::FindAsset<QuestsPrereqRegistry>(QuestsPrereqRegistryPath);
}
