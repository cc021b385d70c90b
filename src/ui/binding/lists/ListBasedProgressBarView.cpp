#include "engine/core/Clock.h"
#include "engine/scene/SceneObject.h"
#include "engine/ui/UiRect.h"
#include "ui/binding/ProgressBar.h"
#include "ui/binding/lists/ListView.h"

namespace
{
/// A bar along the entries of a list, like a track of milestones. It moves smoothly from the entry that was reached
/// last towards the next one.
class ListBasedProgressBarView : public CodelessView
{
public:
    Ref<ProgressBar> bar; // none: the object's own
    Ref<ListView> listView;
    float lerpSpeed = 0.5f; // parts of the bar in a second
    float delayBeforeLerping = 0.5f;
    PropertyRef majorProgressProperty;     // the entry that was reached last; -1 before the first
    PropertyRef minorProgressProperty;     // from there to the next, 0 to 1
    PropertyRef displayedProgressProperty; // what the bar shows, kept there for the next time

    DESCRIBE(ListBasedProgressBarView, (CodelessView),
             (bar, listView, lerpSpeed, delayBeforeLerping, majorProgressProperty, minorProgressProperty,
              displayedProgressProperty))

private:
    void OnAuthored() override
    {
        if (!bar)
            bar = Find<ProgressBar>();
    }

    void OnStart() override
    {
        CodelessView::OnStart();
        if (listView)
            listView->Updated.Add(this, &ListBasedProgressBarView::OnListUpdated);
        _shown = _progressTarget = displayedProgressProperty.GetValue<float>();
        _startTime = Clock::realTime;
    }

    std::vector<PropertyRef*> Properties() override { return {&majorProgressProperty, &minorProgressProperty}; }

    void OnListUpdated() { Run(UpdateAfterLayout()); }

    Routine UpdateAfterLayout()
    {
        co_await NextFrame();
        co_await EndOfFrame();
        UpdateUI();
        ForgetEarlierTrack();
    }

    /// Progress is never taken away: where the bar was fuller, it was another track's, and this one begins here.
    void ForgetEarlierTrack()
    {
        if (_shown <= _progressTarget)
            return;
        _shown = _progressTarget;
        displayedProgressProperty.SetValue(_shown);
    }

    float RelativePosition(std::size_t entry) const
    {
        const UiRect::Area list = listView->ListParent()->Rect()->OnScreen();
        const SceneObject& object = *listView->ListParent()->Children()[entry];
        return list.size.x > 0 ? (object.Position().x - list.corner.x) / list.size.x : 0;
    }

    void UpdateUI() override
    {
        if (!listView || !bar)
            return;
        const int major = majorProgressProperty.GetValue<int>();
        if (int(listView->ListParent()->Children().size()) < major + 2)
        {
            _progressTarget = 1;
            return;
        }
        const float next = RelativePosition(std::size_t(major + 1));
        const float previous = major >= 0 ? RelativePosition(std::size_t(major)) : 0;
        _progressTarget = glm::mix(previous, next, std::clamp(minorProgressProperty.GetValue<float>(), 0.f, 1.f));
        CodelessView::UpdateUI();
    }

    void OnFrame() override
    {
        const bool mayMove = Clock::realTime - _startTime >= double(delayBeforeLerping);
        if (std::isfinite(_progressTarget) && mayMove && _shown != _progressTarget)
        {
            const float step = Clock::realFrameTime * lerpSpeed;
            _shown = std::clamp(_progressTarget, _shown - step, _shown + step);
            if (_shown == _progressTarget) // not before: keeping it may write a file
                displayedProgressProperty.SetValue(_shown);
        }
        if (bar)
            bar->SetFillAmount(_shown);
    }

    float _shown = 0;
    float _progressTarget = 0;
    double _startTime = 0;
};
REGISTER_TYPE(ListBasedProgressBarView)
}
