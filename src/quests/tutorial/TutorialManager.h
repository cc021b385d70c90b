#pragma once

#include "frame/IManager.h"
#include "quests/Quest.h"

/// The first quest. Nobody hands it out: it stands in the persistent scene, and stays there when it is over.
class TutorialManager : public Quests::Quest, public IManager
{
public:
    void Initialize() override;

    DESCRIBE(TutorialManager, (Quests::Quest), ())

private:
    void OnCreated() override {}
    void OnFrame() override;
    bool DestroyOnCollect() const override { return false; }

    bool _isIniitalized = false;
};
