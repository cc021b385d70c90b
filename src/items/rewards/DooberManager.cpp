/*
 * Pays out rewards and lets pictures of them fly to their place. A currency is booked first; Fly
 * then holds the same amount back in its view model, SpawnTieredDoobers splits it into pickups,
 * and each landing releases its share, so the HUD catches up with what the player already has.
 * Items go through SpawnDoober without being split. Each flight is a routine of its own,
 * AnimateDoober, which calls landed at its end even when there was nothing to show. Initialize
 * must run before a currency is paid, as it makes the view models.
 */
#include "items/rewards/DooberManager.h"

#include "engine/core/Clock.h"
#include "engine/core/Random.h"
#include "engine/core/Rounding.h"
#include "engine/core/Types.h"
#include "engine/platform/Screen.h"
#include "engine/scene/ObjectUniqueName.h"
#include "engine/scene/SceneObject.h"
#include "engine/ui/Image.h"
#include "engine/ui/UiRect.h"
#include "engine/view/Camera.h"
#include "engine/view/Easing.h"
#include "frame/AppInterface.h"
#include "hud/GameOverlayHudMenu.h"
#include "hud/celebrations/CelebrationMenu.h"
#include "items/model/BaseItemScript.h"
#include "items/rewards/Doober.h"
#include "items/rewards/DooberCurrencyViewModel.h"
#include "items/storage/ItemStorageCategory.h"
#include "progression/economy/CurrencyManager.h"
#include "progression/economy/EnergyManager.h"
#include "progression/economy/PlayerLevelManager.h"
#include "ui/SoundManager.h"
#include "ui/binding/StringExtensions.h"
#include "ui/menus/UIManager.h"

REGISTER_TYPE(DooberManager)

namespace
{
// What one pickup can be worth. Each list ends with 1, so that every amount can be paid out.
const std::vector<int> expTiers{7, 1}, coinTiers{875, 425, 185, 95, 12, 1}, energyTiers{30, 15, 5, 1};

// An ordinary flight takes about 0.66 + 0.35 = 1.01 seconds after its delay. The tenth pickup of
// an amount hovers 9 * 0.06 = 0.54 seconds longer, which strings the landings out.
constexpr float hoverTime = 0.66f, tossTime = 0.5f, travelTime = 0.35f;
constexpr float hoverStep = 0.06f; // each pickup of an amount hovers longer than the one before
constexpr float tierScale = 1.4f;
constexpr float startInterval = 0.01f;

/// A part of the HUD; none while there is no HUD.
template<class Part>
SceneObject* OnHud(Ref<Part> GameOverlayHudMenu::*part)
{
    const GameOverlayHudMenu* hud = ActiveGameOverlayHudMenu();
    if (!hud || !(hud->*part))
        return nullptr;
    // A part is either an object itself or a component, whose object is then the target.
    if constexpr (std::is_same_v<Part, SceneObject>)
        return hud->*part;
    else
        return &(hud->*part)->Object();
}

glm::vec2 OnScreen(const glm::vec3& point, bool isScreenPoint)
{
    // Without a main camera the point is taken as it is, with its depth dropped.
    const Camera* camera = Camera::Main();
    return isScreenPoint || !camera ? glm::vec2(point) : glm::vec2(camera->WorldToScreen(point));
}
}

void DooberManager::Initialize()
{
    // The managers are read at this moment, so they must be set before; one set later is not
    // picked up.
    const auto follow = [](Component* manager, const char* property)
    { return std::make_shared<DooberCurrencyViewModel>(manager, property); };
    // Properties are named by strings, so renaming one in its manager is not noticed when
    // building.
    Gold = follow(AppInterface::CurrencyManager, "goldAmount");
    Gems = follow(AppInterface::CurrencyManager, "gemsAmount");
    Exp = follow(AppInterface::PlayerLevelManager, "CurrentExperience");
    Energy = follow(AppInterface::EnergyManager, "CurrentEnergy");
}

// ---- Amounts

bool DooberManager::IsPaying() const
{
    // Stays true until the last share has been released. Items and event points hold nothing back,
    // so their flights do not count.
    return std::ranges::any_of(std::array{Gold, Gems, Exp, Energy},
                               [](const auto& currency) { return currency->BufferedValue() > 0; });
}

float DooberManager::SpawnExpDoobers(const glm::vec3& position, float delay, int numExp, bool fromUI)
{
    // The player has the experience from here on; the flight changes only what is shown. The other
    // currencies work the same way.
    AppInterface::PlayerLevelManager->GainExp(numExp);
    return Fly(numExp, *Exp, "+{0} XP", expTiers, OnHud(&GameOverlayHudMenu::PlayerExpReadout), 1,
               AppInterface::UIManager->expIcon, position, delay, fromUI);
}

float DooberManager::SpawnGoldDoobers(const glm::vec3& position, float delay, int numCoins, bool fromUI)
{
    AppInterface::CurrencyManager->CollectEarnedGold(numCoins);
    return Fly(numCoins, *Gold, "+{0} Coins", coinTiers, OnHud(&GameOverlayHudMenu::GoldInfo), 1.1f,
               AppInterface::UIManager->coinIcon, position, delay, fromUI);
}

float DooberManager::SpawnGemDoobers(const glm::vec3& position, float delay, int numGems, bool fromUI)
{
    AppInterface::CurrencyManager->CollectEarnedGems(numGems);
    return Fly(numGems, *Gems, "+{0} Gems", coinTiers, OnHud(&GameOverlayHudMenu::GemsInfo), 1.1f,
               AppInterface::UIManager->gemIcon, position, delay, fromUI);
}

float DooberManager::SpawnEnergyDoobers(const glm::vec3& position, float delay, int energyAmt, bool fromUI)
{
    AppInterface::EnergyManager->AddEnergy(energyAmt);
    return Fly(energyAmt, *Energy, "+{0} Energy", energyTiers, OnHud(&GameOverlayHudMenu::EnergyReadout), 1,
               AppInterface::UIManager->energyIcon, position, delay, fromUI);
}

float DooberManager::Fly(int amount, DooberCurrencyViewModel& currency, const char* label,
                         const std::vector<int>& tiers, SceneObject* target, float defaultScale, const Sprite& sprite,
                         const glm::vec3& from, float delay, bool fromUI)
{
    // Added to what earlier flights still hold back: 20 on the way and 30 new make 50. The sum is
    // made in double, where two ints cannot overflow.
    currency.SetBufferedValue(ToWhole(double(currency.BufferedValue()) + amount));
    // While a celebration is open, amounts that start on the UI get no label of their own.
    const bool isTold = fromUI && AppInterface::UIManager->GetMenuOfType<CelebrationMenu>(); // on its cards
    if (amount > 0 && !isTold)
        AppInterface::UIManager->SpawnScrollingLabelInWorld(StringExtensions::GetLocalizedString(label, amount), from,
                                                            fromUI, delay);
    // Reads the held-back amount at the landing, since other flights change it in between. The
    // view model is held by reference, so it must not be replaced while pickups are flying.
    const auto release = [&currency](int value) { currency.SetBufferedValue(currency.BufferedValue() - value); };
    return SpawnTieredDoobers(from, delay, amount, tiers, target, defaultScale, release, sprite, fromUI, true,
                              startInterval);
}

float DooberManager::SpawnEventPointDoobers(const glm::vec3& position, float delay, int pointAmt, bool fromUI)
{
    const UIManager& ui = *AppInterface::UIManager;
    AppInterface::UIManager->SpawnScrollingLabelInWorld(
        fmt::format("+{} <sprite=\"MiscIconsAtlas\" name=\"EventPoint\">", pointAmt), position, fromUI, delay,
        ui.eventPointTextStyle);
    // No callback is given, because no view model holds event points back.
    return SpawnTieredDoobers(position, delay, pointAmt, coinTiers, OnHud(&GameOverlayHudMenu::eventButton), 1, {},
                              ui.eventPointIcon, fromUI, true, startInterval);
}

float DooberManager::SpawnTieredDoobers(const glm::vec3& position, float delay, int amount,
                                        const std::vector<int>& tiers, SceneObject* target, float defaultScale,
                                        std::function<void(int)> landed, const Sprite& sprite, bool fromUI, bool toUI,
                                        float incrementalDelay)
{
    constexpr int mostPickups = 50;
    int count = 0;
    float extraHover = 0;
    // Pays from the first tier to the last, so tiers must fall and end with 1. With the coin
    // tiers, 200 becomes 185, 12 and three times 1, which makes five pickups.
    for (std::size_t i = 0; i < tiers.size(); ++i)
    {
        // The last tier has the default scale and each one before it is 1.4 times as large: for
        // energy, 1 gets 1, 5 gets 1.4, 15 gets 1.96 and 30 gets 2.744.
        const float scale = defaultScale * std::pow(tierScale, float(tiers.size() - 1 - i));
        while (tiers[i] > 0 && amount >= tiers[i])
        {
            // Of 1000 experience, 49 pickups carry 7 each, together 343, and the fiftieth carries
            // the remaining 657. That leaves 0, which ends both loops.
            const int value = ++count < mostPickups ? tiers[i] : amount; // the last one carries the rest
            amount -= value;
            // Each pickup keeps its own copy of the callback and its value, because this method
            // has returned long before they land.
            const auto tell = [landed, value]
            {
                if (landed)
                    landed(value);
            };
            SpawnDoober(position, target, delay, scale, tell, sprite, fromUI, toUI, extraHover);
            delay += incrementalDelay;
            extraHover += hoverStep;
        }
    }
    // One interval past the last start, so a caller can line up the next reward: five pickups 0.01
    // apart from a delay of 0 give 0.05.
    return delay;
}

// ---- Items

namespace
{
bool IsLimited(const BaseItemScript& item)
{
    return item.storageCategory && item.storageCategory->limit;
}

/// Where the pantry is: on the HUD, or in the world for what it takes without limit.
SceneObject* PantryFor(const BaseItemScript& item)
{
    return IsLimited(item) ? OnHud(&GameOverlayHudMenu::storagePopup)
                           : ObjectUniqueName::GetObject("StorageDooberTarget");
}
}

float DooberManager::SpawnItemDooberToPantry(const glm::vec3& position, const BaseItemScript& item, float delay,
                                             Landed landed, bool fromUI)
{
    if (SceneObject* popup = OnHud(&GameOverlayHudMenu::storagePopup))
        popup->Find<FadingPopup>()->Show();
    // The last argument must agree with PantryFor: the HUD popup stands at a screen point, the
    // other target at a point of the world.
    return SpawnDoober(position, PantryFor(item), delay, ItemDooberSize, std::move(landed), item.Icon(), fromUI,
                       IsLimited(item));
}

float DooberManager::SpawnItemDooberFromPantry(SceneObject* target, const BaseItemScript& item, float delay,
                                               Landed landed, bool toUI)
{
    const SceneObject* pantry = PantryFor(item);
    // Without a pantry the target is passed as none, so nothing flies but landed is still called.
    // Here IsLimited describes the start, which is the pantry.
    return SpawnDoober(pantry ? pantry->Position() : glm::vec3(0), pantry ? target : nullptr, delay, ItemDooberSize,
                       std::move(landed), item.Icon(), IsLimited(item), toUI);
}

float DooberManager::SpawnDoober(const glm::vec3& position, SceneObject* target, float delay, float scale,
                                 Landed landed, const Sprite& sprite, bool fromUI, bool toUI, float extraHoverDelay)
{
    // The flight runs on by itself. The delay handed back is the one passed in, not the time of
    // landing.
    Run(AnimateDoober({position, fromUI, target, toUI, delay, scale, sprite, std::move(landed), extraHoverDelay}));
    return delay;
}

float DooberManager::SpawnTossedDoober(const glm::vec3& position, SceneObject* target, float delay, float scale,
                                       Landed landed, const Sprite& sprite, bool fromUI, bool toUI,
                                       float extraHoverDelay)
{
    // A toss rises far higher than the usual hover, at most 130, and to one side only.
    const glm::vec2 offset{Random::Range(50.f, 75.f), Random::Range(400.f, 450.f)};
    // The values fill Flight in the order of its fields, so a change of that order must be
    // followed here.
    Run(AnimateDoober({position, fromUI, target, toUI, delay, scale, sprite, std::move(landed), extraHoverDelay,
                       tossTime, offset, Easing::OutSine}));
    return delay;
}

// ---- A flight

Routine DooberManager::AnimateDoober(Flight flight)
{
    // The flight was taken by value, so its data stays alive in the routine during the waits.
    // Target and template are looked at only after the delay, when the flight really starts.
    co_await Seconds(flight.delay);
    if (!flight.target || !dooberTemplate)
    {
        // There is nothing to see, but somebody waits for it.
        co_await Seconds(DooberTravelTime);
        if (flight.landed)
            flight.landed();
        co_return;
    }

    SoundManager::Play(&SoundManager::DooberTick);
    // A source out of view starts at the edge of the screen, so that the pickup can be seen from
    // the beginning.
    const glm::vec2 start = glm::clamp(OnScreen(flight.from, flight.fromUI), glm::vec2(0), Screen::Size());
    Doober& doober = Instantiate(*dooberTemplate, &Object());
    SceneObject& picture = doober.Object();
    doober.iconImage->sprite = flight.sprite;
    picture.Rect()->SetSize(picture.Rect()->size * flight.scale); // a scaled picture would be blurred

    // The random offset spreads pickups that start at the same point, which would otherwise cover
    // each other.
    const glm::vec2 offset = flight.overrideHoverOffset
                                 ? *flight.overrideHoverOffset
                                 : glm::vec2{Random::Range(-80.f, 80.f), Random::Range(50.f, 130.f)};
    // An override replaces the whole hover time, the extra part included.
    const float hover = flight.overrideHoverTime.value_or(hoverTime + flight.extraHover);
    const Easing rise = flight.overrideHoverEasingFunc.value_or(Easing::OutCubic);
    const Easing along = flight.overrideTravelEasingFunc.value_or(Easing::InQuad);
    // Both loops also end when the target disappears; the picture is then removed and landed
    // called early, so a held-back amount is still released. With a hover time of 0 the loop is
    // skipped and nothing is divided by it.
    for (float time = 0; time < hover && flight.target; time += Clock::frameTime)
    {
        picture.SetPosition({start + offset * Ease(rise, time / hover), 0});
        co_await NextFrame();
    }
    const glm::vec2 top = start + offset;
    for (float time = 0; time < travelTime && flight.target; time += Clock::frameTime)
    {
        const float part = time / travelTime;
        // Read again on each frame, so the pickup still meets a target that moves, or one in the
        // world while the camera moves.
        const glm::vec2 target = OnScreen(flight.target->Position(), flight.toUI);
        // Across it moves evenly and upwards by the easing, which bends the path: with InQuad,
        // half the time gives 50% of the way across but 25% of the height.
        picture.SetPosition({glm::mix(top, target, glm::vec2(part, Ease(along, part))), 0});
        co_await NextFrame();
    }
    // The callback comes last, so nothing in this routine depends on what it does.
    Destroy(&picture);
    if (flight.landed)
        flight.landed();
}
