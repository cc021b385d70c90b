#pragma once

#include "engine/core/DateTime.h"
#include "engine/scene/Component.h"
#include "engine/view/Curve.h"
#include "frame/IManager.h"

#include <glm/vec3.hpp>
#include <vector>

class BaseItemScript;

/// Points out a possible merge to a player who has done nothing for a while.
class MergeHelperManager : public Component, public IManager
{
public:
    static constexpr int DefaultWindowNumber = 2; // the touch blocker and the HUD

    Ref<SceneObject> suggestionVfxTemplate; // without it there is no hint
    Curve suggestionScaleCurve;             // how the items pulse
    std::vector<Ref<BaseItemScript>> ignoredItems;
    glm::ivec3 maxIdleTimeHMS{0, 0, 10};

    void Initialize() override;

    /// So many windows are open now.
    void MenuChanged(int stackLength);
    void MarkProductiveAction();
    bool IsIgnored(int itemID) const;

    DESCRIBE(MergeHelperManager, (Component),
             (suggestionVfxTemplate, suggestionScaleCurve, ignoredItems, maxIdleTimeHMS))

private:
    void OnFrame() override;

    void ShowSuggestions();
    void DestroySuggestions();

    std::vector<Ref<BaseItemScript>> _suggestedList;
    DateTime _becomeIdleTime;
    bool _isIdle = true; // has shown what there is to show
    bool _hasWindowOpened = false;
};
