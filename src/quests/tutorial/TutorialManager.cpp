/*
 * Starts the tutorial quest when Initialize is called, and holds back its frames until then.
 */
#include "quests/tutorial/TutorialManager.h"

#include "frame/levels/SceneManifest.h"
#include "items/model/BaseItemScript.h"
#include "quests/QuestManager.h"

REGISTER_TYPE(TutorialManager)

void TutorialManager::Initialize()
{
    Quest::Initialize(AppInterface::QuestManager);
    IsStateDirty = true;
    if (IsCompleted())
        Object().SetActive(false);
    // A quest that is completed but not collected is still registered, though its object is
    // inactive.
    if (!_manager->WasCollected(ID()))
        _manager->RegisterExternalQuest(*this);
    _isIniitalized = true;
}

void TutorialManager::OnFrame()
{
    if (_isIniitalized)
        Quest::OnFrame();
}
