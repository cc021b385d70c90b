#pragma once

#include "engine/core/Sprite.h"
#include "progression/reputation/ReputationReward.h"
#include "ui/menus/DefaultMenu.h"

#include <functional>

class BaseItemScript;
class CelebrationCurrencyReward;
class Image;
class Label;

/// A moment of reward: shows what the player gets, and pays it. Closing early loses nothing.
class CelebrationMenu : public DefaultMenu
{
public:
    Ref<Label> titleText, levelText, subtitleText;
    Ref<SceneObject> subtitleContainer;
    Ref<Image> levelIcon;
    Ref<CelebrationCurrencyReward> currencyReward; // the template of an entry
    Ref<SceneObject> currencyRewardParent;
    Ref<Label> doneButtonText;

    /// `text` is a text key. Items are paid at once, the rest when the window starts, or also at once when it must wait
    /// for its turn.
    void Populate(const std::string& text, const Sprite& icon, int level, int energy, int gems, int coins, int exp,
                  const std::vector<Ref<BaseItemScript>>& items, const std::vector<int>& itemCounts,
                  const std::vector<ReputationReward>* reputationRewards);
    void ShowSubtitle(const std::string& text);
    /// For what was given elsewhere.
    void AddFakeItemReward(const BaseItemScript& item, int count);
    void SetDoneButton(const std::string& text, std::function<void()> action);
    void DoneButtonPressed();
    void CloseMenu() override;
    void MenuRemovedFromMenuManager(::MenuManager& stack) override;

    DESCRIBE(CelebrationMenu, (DefaultMenu),
             (titleText, levelText, subtitleText, subtitleContainer, levelIcon, currencyReward, currencyRewardParent,
              doneButtonText, DoneButtonPressed))

private:
    /// One of the currencies: how much of it, and the entry that shows it.
    struct Payment
    {
        int amount = 0;
        Ref<CelebrationCurrencyReward> entry;
    };

    void OnStart() override;
    void OnDisabled() override;
    void OnApplicationFocus(bool focused) override;
    float FadeEntriesIn();
    void PayOnce(float delay = 0);
    CelebrationCurrencyReward* AddEntry(const Sprite& icon, int amount);
    Payment MakePayment(const Sprite& icon, int amount);
    Routine BounceLevelIcon();
    Routine ScaleIcon(float from, float to, float seconds);

    Payment _exp, _energy, _coins, _gems;
    std::vector<ReputationReward> _reputationRewards;
    std::function<void()> _doneAction;
    bool _isPaid = true; // until it is filled
};
