/*
 * Shows a button's badge while the quest view model reports an unread quest; without a quest
 * manager the badge stays off.
 */
#include "quests/QuestManager.h"
#include "quests/windows/QuestManagerViewModel.h"
#include "ui/widgets/BadgableButton.h"

namespace
{
class QuestBadgeController : public BadgableButton
{
public:
    DESCRIBE(QuestBadgeController, (BadgableButton), ())

private:
    bool IsBadged() const override
    {
        return AppInterface::QuestManager && AppInterface::QuestManager->ViewModel()->HasUnreadQuests();
    }
};
REGISTER_TYPE(QuestBadgeController)
}
