#pragma once

#include "ui/menus/DefaultMenu.h"

class QuestView;
class SwipeRect;

namespace Quests
{
class Quest;
}

/// Quest cards side by side, one to a page. Retired: the quest window has taken its place.
class QuestDetailsWindow : public DefaultMenu
{
public:
    Ref<QuestView> questViewPrefab;
    Ref<SwipeRect> swipeRect;
    Ref<SceneObject> questViewParent;

    Ref<Quests::Quest> ViewedQuest;
    Ref<QuestView> ViewedQuestView;

    void Populate(Quests::Quest& viewedQuest, bool populateOthers);
    void AnimateAppear();
    void OnClickCloseAllButton();
    void OnClickBackButton() { CloseMenuWithSound(); }

    DESCRIBE(QuestDetailsWindow, (DefaultMenu),
             (questViewPrefab, swipeRect, questViewParent, AnimateAppear, OnClickCloseAllButton, OnClickBackButton))
};
