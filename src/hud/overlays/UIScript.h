#pragma once

#include "engine/core/Sprite.h"
#include "engine/scene/SceneObject.h"

class BaseItemScript;
class BaseItemSelectionUIScript;
class IProgressSource;
class InteractionCostUI;
class ProgressTimerUI;
class ScreenSpaceItemUI;

namespace Purchasing
{
struct StoreCost;
}

/// The interface that an object of the board carries: its selection, its price, its timer. At most one of each is
/// shown, and all of them go with the object.
class UIScript : public Component
{
public:
    Ref<SceneObject> baseItemSelectionUI; // templates
    Ref<SceneObject> baseItemProgressUI;
    Ref<SceneObject> interactionCostUI;

    /// Shows a piece of the template's kind: on the screen, following `attach`, or else in the world below it.
    /// Without `attach` it hangs on the item's UIRoot, or on this object.
    template<class T>
    T* ShowUI(const T& uiPrefab, SceneObject* attach = nullptr)
    {
        return ShowUI(uiPrefab.Object(), attach).template Find<T>();
    }
    SceneObject& ShowUI(const SceneObject& uiPrefab, SceneObject* attach = nullptr);

    void ShowSelectionUI(bool isTrue);

    // A price that is shown already stays; hide it first to replace it.
    void ShowEnergyCostUI(int energy, int level = 0, int progress = 0, int maxProgress = 0);
    void ShowCostUI(const Purchasing::StoreCost& cost, int level = 0);
    void ShowItemCostUI(BaseItemScript& item, int amount, int level = 0, const Sprite& overrideIcon = {});
    void ShowForemanCostUI(const Purchasing::StoreCost& cost, int level, int progress, int maxProgress);
    void HideCostUI();

    /// On a timer that is shown already this changes only the item and its icon.
    void ShowProgressUI(bool isTrue, IProgressSource* progressSource = nullptr, BaseItemScript* shownItem = nullptr,
                        const std::string& uniqueProgressNamePrefix = {}, const Sprite& shownItemIconOverride = {});

    /// What a tap on one of the pieces does: the same as a tap on the object.
    void TapAction();

    BaseItemSelectionUIScript* SelectionUIInstance() const;
    ProgressTimerUI* ProgressTimerUIInstance() const;
    InteractionCostUI* CostUIInstance() const;

    DESCRIBE(UIScript, (Component), (baseItemSelectionUI, baseItemProgressUI, interactionCostUI))

private:
    void OnDestroyed() override;
    /// None while one is shown already.
    InteractionCostUI* MakeCostUI();

    Ref<SceneObject> _selection, _progressTimer, _cost;
    std::vector<Ref<ScreenSpaceItemUI>> _screenSpaceUIs;
};
