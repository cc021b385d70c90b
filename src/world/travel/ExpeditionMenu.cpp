/*
 * Runs the map: it locks or opens each place, drives the marker to the chosen one and then has the
 * SceneTransitionManager change the level. Buttons and levels belong together by their index, and
 * LevelOf and ButtonOf translate between them. A press passes the checks in
 * ExpeditionButtonPressed, perhaps a question about things to take along, and then GoToLevel,
 * which starts Travel. Unlock takes another way in: it opens a map that celebrates the new level
 * and allows no travel.
 */
#include "world/travel/ExpeditionMenu.h"

#include "engine/core/Clock.h"
#include "engine/core/Types.h"
#include "engine/scene/SceneObject.h"
#include "engine/ui/Image.h"
#include "engine/ui/UiCanvas.h"
#include "frame/AppInterface.h"
#include "frame/levels/SceneManifest.h"
#include "items/ItemWindows.h"
#include "items/storage/ItemTransportManager.h"
#include "items/storage/windows/BoatStorageMenu.h"
#include "ui/SoundManager.h"
#include "ui/binding/Localize_Text.h"
#include "ui/menus/UIManager.h"
#include "world/GameLevel.h"
#include "world/travel/ExpeditionButton.h"
#include "world/travel/LevelUnlockManager.h"
#include "world/travel/SceneTransitionManager.h"
#include "world/travel/TravelWindows.h"

REGISTER_TYPE(ExpeditionMenu)

namespace
{
constexpr float closeEnough = 10; // canvas units
constexpr float truckSpeed = 3;   // parts of the remaining way per second
}

void ExpeditionMenu::OnCreated()
{
    DefaultMenu::OnCreated();
    doneButton->SetActive(false);
    dimmer->SetActive(false);
    for (std::size_t i = 0; i < levelButtons.size(); ++i)
    {
        ExpeditionButton& button = *levelButtons[i];
        // A button beyond the end of the levels has none; it stays locked and unbound.
        SceneManifestEntry* level = LevelOf(i);
        const bool isUnlocked = level && AppInterface::LevelUnlockManager->IsLevelUnlocked(level->LevelIdentifier());
        button.SetLocked(!isUnlocked);
        if (level)
            button.BindToLevel(*level);
        // Connected only here, so a place that is unlocked later needs a newly created map before
        // it can be chosen.
        if (isUnlocked)
            button.Pressed.Add(this, &ExpeditionMenu::ExpeditionButtonPressed);
    }
}

SceneManifestEntry* ExpeditionMenu::LevelOf(std::size_t index) const
{
    return index < levels.size() ? levels[index].Get() : nullptr;
}

ExpeditionButton* ExpeditionMenu::ButtonOf(const std::string& levelIdentifier) const
{
    for (std::size_t i = 0; i < levelButtons.size(); ++i)
        if (const SceneManifestEntry* level = LevelOf(i); level && level->LevelIdentifier() == levelIdentifier)
            return levelButtons[i];
    return nullptr;
}

// ---- Travelling

void ExpeditionMenu::OnStart()
{
    Run(PlaceMarker());
}

Routine ExpeditionMenu::PlaceMarker()
{
    // The map may start before the level is set up. If that level has no button, the marker stays
    // where it is.
    while (!GameLevel::Current || !GameLevel::Current->IsSetup)
        co_await NextFrame();
    if (const ExpeditionButton* here = ButtonOf(GameLevel::Current->LevelIdentifier()))
        gorm->SetPosition(here->Object().Position());
}

void ExpeditionMenu::ExpeditionButtonPressed(SceneManifestEntry& level)
{
    // _isLoading keeps a second press from starting another drive while the truck is on its way.
    if (!canTravel || _isLoading || AppInterface::SceneTransitionManager->CurrentScene == &level ||
        !AppInterface::LevelUnlockManager->IsLevelUnlocked(level.LevelIdentifier()))
        return;
    // Away from home, things that could be taken along bring up a question first, and only its
    // confirmation starts the drive.
    if (GameLevel::Current->Type() == LevelType::HOME || !AppInterface::ItemTransportManager->AnyTransportableItems())
        return GoToLevel(level);
    if (auto* question = dynamic_cast<BoatStorageMenu*>(ShowBoatStorageMenu()))
        question->Confirmed.Add(this, [this, &level] { GoToLevel(level); });
}

void ExpeditionMenu::GoToLevel(SceneManifestEntry& level)
{
    SoundManager::Play(&SoundManager::TravelToExpedition);
    Run(Travel(&level));
}

Routine ExpeditionMenu::Travel(Ref<SceneManifestEntry> level)
{
    _isLoading = true;
    const ExpeditionButton* destination = ButtonOf(level->LevelIdentifier());
    if (const ExpeditionButton* origin = ButtonOf(GameLevel::Current->LevelIdentifier()))
        gorm->SetPosition(origin->Object().Position());
    const float unit = Object().FindAbove<UiCanvas>()->ScaleFactor();
    // Without a button for the destination there is no drive, and the level changes at once.
    while (destination)
    {
        const glm::vec3 here = gorm->Position(), there = destination->Object().Position();
        if (glm::distance(here, there) <= closeEnough * unit)
            break;
        TurnTruckTowards(*destination);
        // Each frame covers a part of what remains: at 60 frames a second a twentieth, so 15 of
        // 300, then 14.25 of 285. The steps shrink and would hardly ever end exactly there, so
        // closeEnough, scaled by the canvas, ends the drive.
        gorm->SetPosition(glm::mix(here, there, std::min(1.f, Clock::frameTime * truckSpeed)));
        co_await NextFrame();
    }
    AppInterface::SceneTransitionManager->GoToGameLevel(*level, true);
    CloseMenu();
    _isLoading = false;
}

void ExpeditionMenu::TurnTruckTowards(const ExpeditionButton& destination)
{
    const glm::vec3 way = destination.Object().Position() - gorm->Position();
    // The truck is turned anew in each frame of the drive. Unflipped, the sprites serve for a way
    // to the left or straight up or down.
    truck->sprite = way.y > 0 ? truckUp : truckDown;
    truck->isFlipped = way.x > 0;
}

// ---- What others point out

void ExpeditionMenu::ShowPointerToLevelIndex(int levelIndex)
{
    // The sign is checked before the cast, which would turn -1 into a huge index.
    if (levelIndex >= 0 && std::size_t(levelIndex) < levelButtons.size())
        Instantiate(*pointerPrefab, &levelButtons[std::size_t(levelIndex)]->icon->Object());
}

void ExpeditionMenu::ShowPointerToLevel(const std::string& levelIdentifier)
{
    for (std::size_t i = 0; i < levels.size(); ++i)
        if (levels[i] && levels[i]->LevelIdentifier() == levelIdentifier)
            ShowPointerToLevelIndex(int(i));
}

void ExpeditionMenu::Unlock(const SceneManifestEntry& level, DefaultMenu* after)
{
    const std::string name = level.LevelIdentifier();
    if (AppInterface::LevelUnlockManager->IsLevelUnlocked(name))
        return;
    // Recorded before the map is shown, because OnCreated asks the manager which places are open.
    AppInterface::LevelUnlockManager->UnlockLevel(name);
    // Holds its own copy of the name, since it may run long after Unlock has returned.
    const auto show = [name]
    {
        if (auto* map = dynamic_cast<ExpeditionMenu*>(ShowExpeditionMenu()))
            map->ShowLevelUnlocked(name);
    };
    if (after)
        after->Closed.Add(AppInterface::UIManager.Get(), show);
    else
        show();
}

void ExpeditionMenu::ShowLevelUnlocked(const std::string& levelIdentifier)
{
    // From here on ExpeditionButtonPressed turns every press away.
    canTravel = false;
    doneButton->SetActive(true);
    dimmer->SetActive(true);
    if (ExpeditionButton* button = ButtonOf(levelIdentifier))
    {
        // An index counts within one parent, so the button and the dimmer must be siblings.
        button->Object().SetSiblingIndex(dimmer->SiblingIndex()); // it alone stays bright
        button->PlayUnlockAnimation();
    }
    if (title)
        title->SetLocalizationKey(newLevelTitle);
}

void ExpeditionMenu::OnTapCloseButton()
{
    SoundManager::Play(&SoundManager::MenuTap);
    CloseMenu();
}
