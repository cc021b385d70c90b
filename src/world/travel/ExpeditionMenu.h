#pragma once

#include "engine/core/Sprite.h"
#include "ui/menus/DefaultMenu.h"

class ExpeditionButton;
class Image;
class Localize_Text;
class SceneManifestEntry;

/// The map from which the player travels: the cook's truck drives to the chosen place, then the level changes.
class ExpeditionMenu : public DefaultMenu
{
public:
    // By the levels' unlock index.
    std::vector<Ref<ExpeditionButton>> levelButtons;
    std::vector<Ref<SceneManifestEntry>> levels;

    Ref<SceneObject> gorm; // the marker on the map
    Ref<Image> truck;
    Sprite truckUp, truckDown;
    bool canTravel = true;
    Ref<SceneObject> doneButton, dimmer; // shown with a newly unlocked level
    Ref<SceneObject> pointerPrefab;
    Ref<Localize_Text> title;
    std::string newLevelTitle; // instead of the usual one: with a new level nobody is asked where to go

    void ExpeditionButtonPressed(SceneManifestEntry& level);
    void GoToLevel(SceneManifestEntry& level);

    void ShowPointerToLevelIndex(int levelIndex);
    void ShowPointerToLevel(const std::string& levelIdentifier);
    /// Opens the way there, unless it is open, and shows it on the map: once this window is closed, if there is one.
    static void Unlock(const SceneManifestEntry& level, DefaultMenu* after = nullptr);
    /// Celebrates a new level. Nobody travels from this window any more.
    void ShowLevelUnlocked(const std::string& levelIdentifier);
    void OnTapCloseButton();

    DESCRIBE(ExpeditionMenu, (DefaultMenu),
             (levelButtons, levels, gorm, truck, truckUp, truckDown, canTravel, doneButton, dimmer, pointerPrefab,
              title, newLevelTitle, OnTapCloseButton))

private:
    void OnCreated() override;
    void OnStart() override;

    SceneManifestEntry* LevelOf(std::size_t index) const;
    ExpeditionButton* ButtonOf(const std::string& levelIdentifier) const;
    void TurnTruckTowards(const ExpeditionButton& destination);
    Routine PlaceMarker();
    Routine Travel(Ref<SceneManifestEntry> level);

    bool _isLoading = false;
};
