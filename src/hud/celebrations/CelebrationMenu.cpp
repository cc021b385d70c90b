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
    if (icon && levelIcon)
        levelIcon->sprite = icon;
    if (levelText)
    {
        levelText->SetText(std::to_string(level));
        levelText->Object().SetActive(level > 0);
    }

    for (std::size_t i = 0; i < std::min(items.size(), itemCounts.size()); ++i)
        if (items[i])
        {
            const Sprite picture = items[i]->Icon(); // none of a placeholder that stands for nothing
            SceneObject& entry = AddEntry(picture, itemCounts[i])->Object();
            entry.SetActive(bool(picture));
            Guarded("An item could not be granted", [&]
                    { Purchasing::Reward::SpawnItem(*items[i], itemCounts[i], entry.Position(), true, true, true); });
        }
    const ::UIManager& icons = *AppInterface::UIManager;
    _exp = MakePayment(icons.expIcon, exp);
    _energy = MakePayment(icons.energyIcon, energy);
    _coins = MakePayment(icons.coinIcon, coins);
    _gems = MakePayment(icons.gemIcon, gems);
    if (reputationRewards)
        _reputationRewards = *reputationRewards;
    _isPaid = false;
    if (!Object().IsActive())
        PayOnce();
}

CelebrationCurrencyReward* CelebrationMenu::AddEntry(const Sprite& icon, int amount)
{
    auto& entry = Instantiate(*currencyReward, currencyRewardParent);
    entry.Populate(icon, amount);
    return &entry;
}

CelebrationMenu::Payment CelebrationMenu::MakePayment(const Sprite& icon, int amount)
{
    if (amount <= 0)
        return {};
    CelebrationCurrencyReward* entry = AddEntry(icon, amount);
    entry->SetInvisible();
    return {amount, entry};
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
    AddEntry(item.Icon(), count);
}

void CelebrationMenu::SetDoneButton(const std::string& text, std::function<void()> action)
{
    doneButtonText->SetText(text);
    _doneAction = std::move(action);
}

// ---- Paying

void CelebrationMenu::OnStart()
{
    ::SoundManager::Play(&::SoundManager::CelebrationMenu);
    if (levelIcon)
        Run(BounceLevelIcon());
    PayOnce(FadeEntriesIn());
}

/// Gives the delay after which they can be seen.
float CelebrationMenu::FadeEntriesIn()
{
    constexpr float fadeTime = 0.5f, betweenEntries = 0.33f, beforePickups = 0.66f;
    float delay = 0.4f;
    for (const Payment* payment : {&_exp, &_energy, &_coins, &_gems})
        if (payment->amount > 0)
        {
            payment->entry->FadeIn(fadeTime, delay);
            if (payment != &_gems)
                delay += betweenEntries;
        }
    return delay + beforePickups;
}

/// The amounts are credited here; what flies afterwards is only show.
void CelebrationMenu::PayOnce(float delay)
{
    if (std::exchange(_isPaid, true))
        return;
    UiLayout::RunNow(); // pickups start from the entries' places
    using Spawn = float (::DooberManager::*)(const glm::vec3&, float, int, bool);
    const std::pair<const Payment&, Spawn> pickups[] = {{_exp, &::DooberManager::SpawnExpDoobers},
                                                        {_energy, &::DooberManager::SpawnEnergyDoobers},
                                                        {_coins, &::DooberManager::SpawnGoldDoobers},
                                                        {_gems, &::DooberManager::SpawnGemDoobers}};
    for (const auto& [payment, spawn] : pickups)
        if (payment.amount > 0)
        {
            (*AppInterface::DooberManager.*spawn)(payment.entry->Object().Position(), delay, payment.amount, true);
            delay += ::DooberManager::DooberLabelDelay;
        }
    for (const ReputationReward& reward : _reputationRewards)
        reward.GrantReward();
}

/// It may have to go before its first frame, when another window closes all others.
void CelebrationMenu::MenuRemovedFromMenuManager(::MenuManager& stack)
{
    PayOnce();
    DefaultMenu::MenuRemovedFromMenuManager(stack);
}

/// It may have to wait for its turn. The player's money needn't.
void CelebrationMenu::OnDisabled()
{
    if (!Object().IsActive())
        PayOnce();
}

/// The focus is the first thing that a quitting game loses.
void CelebrationMenu::OnApplicationFocus(bool focused)
{
    if (!focused)
        PayOnce();
}

Routine CelebrationMenu::BounceLevelIcon()
{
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
    levelIcon->Object().SetLocalScale(to);
}

// ---- Closing

void CelebrationMenu::DoneButtonPressed()
{
    if (_doneAction)
        _doneAction();
    CloseMenu();
}

void CelebrationMenu::CloseMenu()
{
    ::SoundManager::Play(&::SoundManager::MenuTap);
    DefaultMenu::CloseMenu();
}
