#include "engine/core/Clock.h"
#include "engine/core/Preferences.h"
#include "engine/ui/ScrollView.h"
#include "frame/util/TransformUtil.h"
#include "progression/events/ScoreboardViewModel.h"
#include "progression/events/TimedEventManager.h"
#include "ui/binding/GenericView.h"
#include "ui/binding/lists/ListView.h"

namespace
{
/// Lets the player's row climb past the rivals who were overtaken since the leaderboard was last seen. The rows stay in
/// their list; what moves is the first child of each.
class LeaderboardAnimation : public Component
{
public:
    Ref<ListView> listView;
    Ref<ScrollView> scrollView;
    float delayBefore = 0.5f, scrollTime = 1, delayAfterScroll = 0.5f, swapPlaceTime = 1;
    std::string id;

    DESCRIBE(LeaderboardAnimation, (Component),
             (listView, scrollView, delayBefore, scrollTime, delayAfterScroll, swapPlaceTime, id))

private:
    static constexpr float spacing = 100; // above the player's row

    void OnCreated() override { listView->Updated.Add(this, &LeaderboardAnimation::OnListUpdated); }

    const std::vector<SceneObject*>& Rows() const { return listView->ListParent()->Children(); }
    std::string LastShownPlaceKey() const { return "LeaderboardLastShownPlace_" + id; }
    int LastShownPlace() const
    {
        return Preferences::GetInt(LastShownPlaceKey(), Managers::TimedEventManager::LeaderboardSize);
    }

    void OnListUpdated()
    {
        for (SceneObject* row : Rows())
        {
            const auto entry = row->Find<GenericViewBase>()->ManualTarget().Share<ScoreboardEntryViewModel>();
            if (!entry || !entry->IsLocalPlayer)
                continue;
            // A climb that new rows cut short begins again.
            if (!_animation.IsRunning())
                _oldIndex = std::clamp(LastShownPlace(), 1, int(Rows().size())) - 1;
            Preferences::Set(LastShownPlaceKey(), entry->Place);
            _animation.Stop();
            _animation = Run(Climb(row, entry->Place - 1));
            return;
        }
    }

    Routine Climb(Ref<SceneObject> row, int newIndex)
    {
        // In its old place the row is drawn after everybody whom it will pass.
        const bool hasClimbed = _oldIndex > newIndex;
        if (hasClimbed)
            row->SetSiblingIndex(_oldIndex);
        co_await Seconds(delayBefore);
        if (row)
            TransformUtil::ScrollTo(*scrollView, *row, spacing, scrollTime);
        if (!hasClimbed)
            co_return;

        co_await Seconds(scrollTime + delayAfterScroll);
        for (float passed = 0; row && passed < swapPlaceTime; passed += Clock::frameTime)
        {
            Slide(newIndex, passed / swapPlaceTime);
            TransformUtil::ScrollTo(*scrollView, *row->Children().front(), spacing);
            co_await NextFrame();
        }
        if (!row)
            co_return;
        Slide(newIndex, 0);
        row->SetSiblingIndex(newIndex);
        TransformUtil::ScrollTo(*scrollView, *row, spacing);
    }

    /// The player goes up steadily; each rival makes way as the player comes by.
    void Slide(int newIndex, float progress) const
    {
        const float rowHeight = Rows()[0]->LocalPosition().y - Rows()[1]->LocalPosition().y;
        const float climbed = progress * float(_oldIndex - newIndex);
        for (int i = newIndex; i <= _oldIndex; ++i)
        {
            const float rowsUp = i == _oldIndex ? climbed : -std::clamp(climbed - float(_oldIndex - 1 - i), 0.f, 1.f);
            UiRect& content = *Rows()[i]->Children().front()->Rect();
            content.position.y = rowsUp * rowHeight;
            content.MarkChanged();
        }
    }

    RoutineHandle _animation;
    int _oldIndex = 0;
};
REGISTER_TYPE(LeaderboardAnimation)
}
