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

    /// `text` is a text key. All is paid when this returns, also when the window must wait for its turn.
    void Populate(const std::string& text, const Sprite& icon, int level, int energy, int gems, int coins, int exp,
                  const std::vector<Ref<BaseItemScript>>& items, const std::vector<int>& itemCounts,
                  const std::vector<ReputationReward>* reputationRewards);
    void ShowSubtitle(const std::string& text);
    /// For what was given elsewhere.
    void AddFakeItemReward(const BaseItemScript& item, int count);
    void SetDoneButton(const std::string& text, std::function<void()> action);
    void DoneButtonPressed();
    void CloseMenu() override;

    DESCRIBE(CelebrationMenu, (DefaultMenu),
             (titleText, levelText, subtitleText, subtitleContainer, levelIcon, currencyReward, currencyRewardParent,
              doneButtonText, DoneButtonPressed))

private:
    void OnStart() override;
    void Pay(int exp, int energy, int coins, int gems);
    CelebrationCurrencyReward* AddEntry(const Sprite& icon, int amount);
    Routine BounceLevelIcon();
    Routine ScaleIcon(float from, float to, float seconds);

    std::vector<std::pair<Ref<CelebrationCurrencyReward>, float>> _fadeIns; // and after how long
    std::function<void()> _doneAction;
};
