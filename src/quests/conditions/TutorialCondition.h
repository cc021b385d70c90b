#pragma once

#include "engine/core/Sprite.h"
#include "engine/scene/Component.h"
#include "frame/levels/SceneManifest.h"
#include "items/model/BaseItemScript.h"
#include "quests/IQuestStep.h"
#include "ui/binding/StringExtensions.h"
#include "ui/menus/DefaultMenu.h"

/// What a quest or a step of the story waits for: a test, a text, and a way to where it can be met.
class TutorialCondition : public Component, public IQuestStep
{
public:
    static constexpr const char* ItemColor = "74AEDE";

    // In place of the condition's own
    std::string customDescription;
    Sprite customIcon;
    Ref<BaseItemScript> customItemToFocus;
    Ref<DefaultMenu> customWindowToOpen;

    Ref<SceneManifestEntry> levelToGoTo;
    bool forceToBeInLevel = false; // what happens elsewhere doesn't count
    bool countsAhead = false;      // what is done before its turn, from the quest's beginning on
    bool isSkippable = true;
    bool isHiddenInstantFinish = false; // passed as soon as it is reached, and never shown
    bool canFocusUnreachableItem = true;
    bool isHidden = false; // from the quest window
    bool hideProgress = false;

    bool IsSkippable() const override { return isSkippable; }
    /// The dialog of the step that waits for it was read to its end.
    virtual void AcceptDialogTrigger() {}

    std::string Description() const;
    /// The same, or what goes on without the player.
    std::string NextStep() const;
    /// The player has done their part: what came of it is ready on this level, and wants a tap.
    virtual bool WaitsForTap() const { return false; }
    Sprite Icon() const { return customIcon ? customIcon : DefaultIcon(); }
    virtual std::string SecondLineText() const { return {}; }
    virtual int Progress() { return CheckConditions() ? 1 : 0; }
    virtual int MaxProgress() const { return 1; }
    /// Before its turn has come.
    virtual bool IsMetForGood() { return countsAhead && CheckConditions(); }
    /// From 0 to 1, for what grows between two counts; below 0 without.
    virtual float ProgressBar() const { return -1; }

    /// What the pantry must have for it, how many each time, and who gets them. All are kinds.
    struct Want
    {
        const BaseItemScript* item = nullptr;
        int count = 1;
        const BaseItemScript* taker = nullptr; // none: it only has to be cooked or collected
    };
    virtual Want Wants() const { return {}; }
    virtual bool AsksToMerge(const BaseItemScript&) const { return false; }

    BaseItemScript* ItemToFocus() const { return customItemToFocus ? customItemToFocus.Get() : DefaultItemToFocus(); }
    virtual bool ShouldShowFindButton() const;
    /// Takes the player to where it can be met.
    virtual void FindAction();
    /// Takes away what the find action has left.
    virtual void Cleanup();

    DESCRIBE(TutorialCondition, (Component),
             (customDescription, customIcon, customItemToFocus, customWindowToOpen, levelToGoTo, forceToBeInLevel,
              countsAhead, isSkippable, isHiddenInstantFinish, canFocusUnreachableItem, isHidden, hideProgress,
              Description, Icon))

protected:
    virtual std::string DefaultDescription() const { return {}; }
    /// While the player has done their part, and has only to wait or to collect.
    virtual std::string Status() const { return {}; }
    virtual Sprite DefaultIcon() const { return {}; }
    virtual BaseItemScript* DefaultItemToFocus() const { return nullptr; }
    /// What wants a tap, if there is such a thing: where one stands, it is found before whatever brings more, and
    /// before the way to another level. By itself it is the one piece that the broken thing waits for.
    virtual BaseItemScript* ItemToPick() const;
    /// There is something to do for it where the player is.
    virtual bool BeginsHere() const;
    /// The end of the find action, when no window is open and it begins here.
    virtual void FindInLevel();
    /// To the stove on which a dish is made, or to one that is on the fire; without a stove, to what gives one.
    void FindStoveFor(const BaseItemScript& dish, bool showArrow);
    /// Of what isn't on this level.
    static void FindSourceOf(BaseItemScript& kind);
    /// None: the player hears that one will come.
    void FindGuest(const BaseItemScript* guest);
    /// Takes the view there and puts a hand on it: whoever looks at it already must see that something happened.
    void PointAt(const BaseItemScript* item);
    void PointAtSign(SceneObject& sign);

    bool InCorrectLevel() const { return !forceToBeInLevel || !IsMeantElsewhere(); }
    bool IsMeantElsewhere() const;

    template<class... Args>
    static std::string Localized(const std::string& key, const Args&... args)
    {
        return StringExtensions::GetLocalizedString(key, args...);
    }
    /// Its name, in the colour of things.
    static std::string ItemText(const BaseItemScript* item);
    static std::string ItemText(const std::string& name);
    static Sprite IconOf(const BaseItemScript* item) { return item ? item->Icon() : Sprite(); }

private:
    void StopPulsing();

    std::vector<Ref<BaseItemScript>> _pulsingItems;
    Ref<SceneObject> _hand;
};
