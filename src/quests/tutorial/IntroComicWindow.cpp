/*
 * Plays the opening comic: Advance fires the animator's trigger for the next picture, and
 * IntroFinished removes the window and raises Accepted for whoever listens.
 */
#include "engine/scene/SceneObject.h"
#include "engine/view/Animator.h"
#include "quests/tutorial/TutorialPanelBase.h"
#include "ui/SoundManager.h"

REGISTER_TYPE(TutorialPanelBase)

namespace
{
/// The pictures with which the story begins. Its buttons say which one comes next.
class IntroComicWindow : public TutorialPanelBase
{
public:
    void Advance()
    {
        SoundManager::Play(&SoundManager::DialogNext);
        // A comic without an animator still plays the sound, but stays on its picture.
        if (animator)
            animator->Fire("Advance");
    }

    void IntroFinished()
    {
        Destroy(&Object());
        Accepted.Raise();
    }

    DESCRIBE(IntroComicWindow, (TutorialPanelBase), (Advance, IntroFinished))

private:
    void OnCreated() override { animator = FindBelow<Animator>(); }

    Ref<Animator> animator;
};
REGISTER_TYPE(IntroComicWindow)
}
