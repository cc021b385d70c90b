#pragma once

#include "engine/scene/Component.h"
#include "quests/hints/Pulse.h"

#include <glm/vec2.hpp>
#include <glm/vec3.hpp>

class BaseItemScript;
class GroundManager;
class ScrollingLabelPanel;
class WorldLabel;

/// A hand that points at the nearest item of a kind, or at the place where it was put.
class TappyHand : public Component
{
public:
    int itemIdToAttachTo = -1;
    Ref<SceneObject> arrowToPulse;
    float pulseSpeed = 1;
    float pulseScaleAmount = 1.15f;
    bool removeOnTap = true;    // a hand without an item needs
    bool removeIfNoItem = true; // both of these off
    bool shouldShowMessageInUI = false;
    Ref<WorldLabel> textObject;
    glm::vec3 handOffset{0};
    bool shouldHighlightGridPoint = false;
    glm::ivec2 gridPointToHighlight{0};

    /// Puts one on a thing that the player looks for, in place of what was found of its kind before. None when a lesson
    /// has one there.
    static SceneObject* PutOn(const BaseItemScript& item);
    /// The same on one of several pieces: it shows the drag that merges them, until some are merged.
    static SceneObject* PutOnPieces(const BaseItemScript& piece);
    /// The last one was put there just now, and what it points at wasn't tapped yet.
    static bool IsFollowed();

    /// A text key.
    void SetText(const std::string& text);

    DESCRIBE(TappyHand, (Component),
             (itemIdToAttachTo, arrowToPulse, pulseSpeed, pulseScaleAmount, removeOnTap, removeIfNoItem,
              shouldShowMessageInUI, textObject, handOffset, shouldHighlightGridPoint, gridPointToHighlight, SetText))

protected:
    void OnStart() override;
    void OnFrame() override;

    /// The nearest item of its kind that is in reach and has no hand yet.
    BaseItemScript* FreeItem() const;
    void AttachTo(BaseItemScript& item);
    void HighlightGridPoint();
    bool WasTapped() const;

    Ref<BaseItemScript> attached;

private:
    static SceneObject* Put(const TappyHand* hand, const BaseItemScript& item);
    void OnEnabled() override;
    void OnDisabled() override;
    void OnDestroyed() override;
    void Detach();
    void RefreshText();

    static inline Ref<TappyHand> _lastFound;
    double _foundAt = 0;
    Pulse _pulse;
    float pulseScaleBase = 1;
    Ref<ScrollingLabelPanel> _activeLabel;
    Ref<GroundManager> _highlightedGround;
    std::string localizationTappyHandKey;
};
