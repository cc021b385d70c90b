/*
 * Fills a celebration window and grants its rewards in the same call, then plays the show when the
 * window starts. Populate adds an entry for each reward; Pay also notes in `_fadeIns` when each
 * currency entry should appear, and OnStart plays those notes. ShowSubtitle has to come after
 * Populate, which hides the subtitle. Payment does not depend on the animations, so a window that
 * waits or closes early has still paid.
 */
#include "hud/celebrations/CelebrationMenu.h"

#include "engine/core/Clock.h"
#include "engine/ui/Image.h"
#include "engine/ui/Label.h"
#include "engine/ui/UiLayout.h"
#include "frame/AppInterface.h"
#include "hud/celebrations/CelebrationCurrencyReward.h"
#include "items/model/BaseItemScript.h"
#include "items/rewards/DooberManager.h"
#include "store/Reward.h"
#include "ui/SoundManager.h"
#include "ui/binding/StringExtensions.h"
#include "ui/menus/UIManager.h"

REGISTER_TYPE(CelebrationMenu)

// ---- Filling

void CelebrationMenu::Populate(const std::string& text, const Sprite& icon, int level, int energy, int gems, int coins,
                               int exp, const std::vector<Ref<BaseItemScript>>& items,
                               const std::vector<int>& itemCounts,
                               const std::vector<ReputationReward>* reputationRewards)
{
    if (subtitleContainer)
        subtitleContainer->SetActive(false);
    if (subtitleText)
        subtitleText->Object().SetActive(false);
    titleText->SetText(StringExtensions::GetLocalizedString(text));
    // Without an icon the template's own picture stays.
    if (icon && levelIcon)
        levelIcon->sprite = icon;
    if (levelText)
    {
        levelText->SetText(std::to_string(level));
        // Level 0 means that the celebration is not about a level, so the number is hidden.
        levelText->Object().SetActive(level > 0);
    }

    // The shorter list sets the end: three items with two counts give two entries. An empty item
    // is skipped together with its count.
    for (std::size_t i = 0; i < std::min(items.size(), itemCounts.size()); ++i)
        if (items[i])
        {
            const Sprite picture = items[i]->Icon(); // none of a placeholder that stands for nothing
            SceneObject& entry = AddEntry(picture, itemCounts[i])->Object();
            // An item without a picture is still granted; its entry is hidden and only lends its
            // position.
            entry.SetActive(bool(picture));
            // Each item has a guard of its own, so trouble with one is kept apart from the other
            // items and from Pay below.
            Guarded("An item could not be granted", [&]
                    { Purchasing::Reward::SpawnItem(*items[i], itemCounts[i], entry.Position(), true, true, true); });
        }
    Pay(exp, energy, coins, gems);
    if (reputationRewards)
        for (const ReputationReward& reward : *reputationRewards)
            reward.GrantReward();
}

/// The amounts are credited here; what is seen of it afterwards is only show.
void CelebrationMenu::Pay(int exp, int energy, int coins, int gems)
{
    constexpr float betweenEntries = 0.33f, beforePickups = 0.66f;
    const ::UIManager& icons = *AppInterface::UIManager;
    // The four spawn methods share one signature, so a single table and loop serve all currencies.
    // The order here is the order on the screen.
    struct Currency
    {
        int amount;
        const Sprite& icon;
        float (::DooberManager::*spawn)(const glm::vec3&, float, int, bool);
        Ref<CelebrationCurrencyReward> entry = {};
    } currencies[] = {{exp, icons.expIcon, &::DooberManager::SpawnExpDoobers},
                      {energy, icons.energyIcon, &::DooberManager::SpawnEnergyDoobers},
                      {coins, icons.coinIcon, &::DooberManager::SpawnGoldDoobers},
                      {gems, icons.gemIcon, &::DooberManager::SpawnGemDoobers}};
    // With exp and coins only, the entries fade in at 0.4 and 0.73 s, `delay` ends at 1.06, and
    // the first pickups start at 1.72 s.
    float delay = 0.4f;
    for (Currency& currency : currencies)
        if (currency.amount > 0)
        {
            currency.entry = AddEntry(currency.icon, currency.amount);
            currency.entry->SetInvisible();
            // Kept for OnStart, since the window may not be active yet.
            _fadeIns.emplace_back(currency.entry, delay);
            // Gems come last, so no further entry needs a gap after them.
            if (&currency != &currencies[3])
                delay += betweenEntries;
        }

    UiLayout::RunNow();                                      // pickups start from the entries' places
    delay = Object().IsActive() ? delay + beforePickups : 0; // it may have to wait for its turn
    for (const Currency& currency : currencies)
        if (currency.entry)
        {
            (*AppInterface::DooberManager.*currency.spawn)(currency.entry->Object().Position(), delay, currency.amount,
                                                           true);
            delay += ::DooberManager::DooberLabelDelay;
        }
}

CelebrationCurrencyReward* CelebrationMenu::AddEntry(const Sprite& icon, int amount)
{
    auto& entry = Instantiate(*currencyReward, currencyRewardParent);
    entry.Populate(icon, amount);
    return &entry;
}

void CelebrationMenu::ShowSubtitle(const std::string& text)
{
    subtitleText->SetText(text);
    subtitleText->Object().SetActive(true);
    if (subtitleContainer)
        subtitleContainer->SetActive(true);
}

void CelebrationMenu::AddFakeItemReward(const BaseItemScript& item, int count)
{
    // Only shows the item; nothing is granted.
    AddEntry(item.Icon(), count);
}

void CelebrationMenu::SetDoneButton(const std::string& text, std::function<void()> action)
{
    doneButtonText->SetText(text);
    _doneAction = std::move(action);
}

// ---- Showing

void CelebrationMenu::OnStart()
{
    ::SoundManager::Play(&::SoundManager::CelebrationMenu);
    if (levelIcon)
        Run(BounceLevelIcon());
    // Item entries are not in this list and are visible from the start. A fade lasts longer than
    // the 0.33 s between entries, so neighbours overlap.
    for (const auto& [entry, delay] : _fadeIns)
        entry->FadeIn(0.5f, delay);
}

Routine CelebrationMenu::BounceLevelIcon()
{
    // The size set in the template is the base, read from x and applied evenly: a scale of 1 goes
    // to 1.5, 0.75 and back to 1 in about 0.4 s.
    const float scale = levelIcon->Object().LocalScale().x;
    co_await ScaleIcon(scale, 1.5f * scale, 0.2f);
    co_await ScaleIcon(1.5f * scale, 0.75f * scale, 0.1f);
    co_await ScaleIcon(0.75f * scale, scale, 0.1f);
}

Routine CelebrationMenu::ScaleIcon(float from, float to, float seconds)
{
    for (float time = 0; time < seconds; time += Clock::fixedStep)
    {
        levelIcon->Object().SetLocalScale(glm::mix(from, to, time / seconds));
        co_await NextFixedStep();
    }
    // The last step of the loop falls short of `to`; setting it exactly lets the next stage start
    // without a jump.
    levelIcon->Object().SetLocalScale(to);
}

// ---- Closing

void CelebrationMenu::DoneButtonPressed()
{
    // The action runs while the window is still open.
    if (_doneAction)
        _doneAction();
    CloseMenu();
}

// DoneButtonPressed closes through here as well, so the tap is played in this one place.
void CelebrationMenu::CloseMenu()
{
    ::SoundManager::Play(&::SoundManager::MenuTap);
    DefaultMenu::CloseMenu();
}
