#pragma once

#include "engine/scene/Component.h"
#include "frame/IManager.h"

class IHelpDesk;

/// Sets the help desk up, and tells it after each login who asks.
class HelpDeskManager : public Component, public IManager
{
public:
    Ref<SceneObject> helpDeskTemplate;
    std::int64_t CustomFieldIdSupportId = 0, CustomFieldIdClientVersion = 0;

    void Initialize() override;
    IHelpDesk& HelpDesk() const;

    DESCRIBE(HelpDeskManager, (Component), (helpDeskTemplate, CustomFieldIdSupportId, CustomFieldIdClientVersion))

private:
    Routine AsyncInitialize();

    Ref<IHelpDesk> helpDeskInstance;
};
