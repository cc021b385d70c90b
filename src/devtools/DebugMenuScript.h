#pragma once

#include "engine/core/Event.h"
#include "ui/binding/ObservableComponent.h"

#include <functional>
#include <string>

class BaseItemScript;
class DebugMenuItemList;
class TextField;

namespace Tindlevark::Debug
{
class DebugMenu;
}

/// The developer menu, and the flags by which it bends the game's rules. The players' game has none.
/// What its buttons do is in `DebugPages`.
class DebugMenuScript : public ObservableComponent
{
public:
    static inline Ref<DebugMenuScript> Instance;
    /// Static, because the first level stands before the menu does.
    static inline Event<bool> FastModeUpdated;

    bool IsFastMode = false; // nothing takes time, and the board merges by itself
    bool GuaranteeRareCustomerReward = false;
    bool IsAdSkipMode = false; // videos know no limit

    /// How the game asks for a flag: without a menu none is set.
    static bool Says(bool DebugMenuScript::*flag) { return Instance && Instance.Get()->*flag; }

    Ref<Tindlevark::Debug::DebugMenu> debugMenu;
    Ref<DebugMenuItemList> itemList;
    Ref<TextField> inputField; // for the name of a save
    Ref<BaseItemScript> customerTemplate;
    Ref<SceneObject> fastModeObject;
    float fastModeMergeInterval = 1;

    /// Builds all pages anew, and closes the menu.
    void LoadDebugMenuPageData();
    void CloseAuxiliaryWindows();
    /// Shows or hides the picker, and says what becomes of a picked item from now on.
    void ToggleItemPicker(std::function<void(BaseItemScript&)> picked);

    // Commands that templates can call, too.
    void ToggleFastMode();
    void PowerMerge();
    void AddRemoveCurrency(int amount);
    void AddRemoveGems(int amount);
    void AddRemoveEnergy(int amount);
    void AddEventPoints(int points);
    void SkipTime(int minutes);
    /// Shows a button of the HUD, known by its unique name, that the story hasn't opened yet.
    void UnlockFeatureNode(const std::string& featureNodeName);
    /// Under the name in `inputField`.
    void SaveGameState();

    DESCRIBE(DebugMenuScript, (ObservableComponent),
             (debugMenu, itemList, inputField, customerTemplate, fastModeObject, fastModeMergeInterval, PowerMerge,
              AddRemoveCurrency, AddRemoveGems, AddRemoveEnergy, AddEventPoints, SkipTime, UnlockFeatureNode,
              SaveGameState))

private:
    void OnCreated() override { Instance = this; }
    void OnStart() override;
    void OnFrame() override;
    void ItemList_ButtonClicked(BaseItemScript& item);

    double lastFastModeMerge = 0;
    std::function<void(BaseItemScript&)> _freeItemClicked;
};
